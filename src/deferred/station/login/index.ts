export { loginDialog } from './dialog';
export { getToken, requestTokens, tokenSuccess } from './tokens';
