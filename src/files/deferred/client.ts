export { connect, credentialOf, proofIn, providerOf } from '../../deferred/client';
