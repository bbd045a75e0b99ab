import { oldFile } from '../pure/old-file';

Object.assign(window, { getContent: oldFile() });
