export { connect } from '../../deferred/client';
