export { icons } from '../../../pure/icons';
