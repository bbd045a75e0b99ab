import { sameId } from '../../../pure/same-id';

/** Whether the members of this app are apps themselves. */
export function isGroupApp(): boolean {
  return sameId(whitelabel?.connect?.type, 2);
}

/** Whether the group's own main screen shows, and not a member, a visited view or the content of a login. */
export function isGroupAppAndActive(): boolean {
  const isLoginOpen = login.isLoggedIn() && !vrel.app.isWhiteLabelActive();
  return isGroupApp() && !isLoginOpen && whitelabel.connect.public === false && sameId(vrel.active.hotel(), 0);
}
