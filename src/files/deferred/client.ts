export { connect, credentialOf, providerOf } from '../../deferred/client';
