import type { Plugin } from 'vite';

/**
 * Tells the host page where people sign in, so that it can send them there before the application loads. Builds whose account site
 * the page has to find out first leave it to the application.
 */
export const servedSignIn = (): Plugin => {
  let address = '';
  return {
    name: 'served-sign-in',
    configResolved({ env }) {
      const isFoundLater = env.VITE_ON_PREM === 'true' || env.VITE_LOCALHOST || env.VITE_DOMAIN;
      address = env.VITE_ACCOUNT_URL || (isFoundLater ? '' : '/id');
    },
    transformIndexHtml: (page) => page.replace('SIGN_IN_ADDRESS', () => encodeURI(address)),
  };
};
