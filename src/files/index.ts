import { startUp } from '../start/start-up';

$(startUp);
