import { PREVIEWER } from '../pure/deployment';

/** Follows the e-mail address of every customer account, so that one address can have an account in each app. */
export function getDomain(): string {
  let id: string | false = '';
  vrel.try(() => {
    id = vrel.app.isApp(false, true);
  });
  return `.${id || PREVIEWER}`;
}

/** For plug-ins. */
export function getUUID(): string {
  return device.uuid;
}
