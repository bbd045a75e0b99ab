export { takeStructure } from '../../deferred/structure';
