import { auth } from '../../../../library/identity/auth';
import { withOwnGlobals } from '../../../../library/server/fields';
import { popup } from '../../../../library/ui/popup';
import { isRecord } from '../../../../pure/deep-merge';
import { isOn } from '../../../../pure/flag';
import { parseJson } from '../../../../pure/json';
import { isUnset } from '../../../../pure/nothing';
import { editable, editData, editPicture, whenProfileIsThere } from '../../../accounts/profile/edit';
import { scan } from '../../../codes';
import { context } from '../../../expressions/context';
import { askForAccount } from '../../account';
import { workflows } from '../play';
import { startWorkflow } from '../start';
import { callBack, type Step, type StepTypes } from '../step';

const PROFILE = ['displayName', 'email', 'address', 'plz', 'city', 'country', 'phoneNumber', 'photoURL'];

/** Flows that steer: by who the customer is, by a scanned code, by the clock, or into another flow. */
export const controlTypes: StepTypes = {
  loginButton(step) {
    const signedIn = (): void => step.hand('onSuccess');
    if (auth.isRealUser()) signedIn();
    else askForAccount(['workflowSuccess', signedIn], () => step.hand('onCancel'));
    callBack(step);
  },

  isLoggedIn(step) {
    step.hand(auth.isRealUser() ? 'onSuccess' : 'onError');
    callBack(step);
  },

  profileInformation(step) {
    if (auth.isRealUser()) completeProfile(step);
    else step.hand('onError');
    callBack(step);
  },

  QrCodeDataReader(step) {
    const read = withOwnGlobals((text: unknown) => readCode(step, text));
    const { fallback_uri_parameter } = step.flow;
    if (!isDeviceApp && fallback_uri_parameter) read(getUrlParameter(fallback_uri_parameter));
    else if (globalThis.cordova) scan(read);
    else {
      popup.please_use_app();
      step.hand('onCancel');
    }
  },

  delay: ({ flow, hand }) => void setTimeout(() => hand('onSuccess'), (flow.delay || 1) * 1000),

  otherFlow({ instanceId, moduleId, workflowId, flow, clickArgs, hand }) {
    workflows.play_flow(instanceId, moduleId, workflowId, flow.otherFlowId, clickArgs);
    hand('onSuccess');
  },

  otherWorkflow({ instanceId, moduleId, flow, clickArgs }) {
    const { workflowId } = flow;
    if (!isUnset(workflowId)) startWorkflow(instanceId, { moduleId: flow.moduleId || moduleId, workflowId }, clickArgs);
  },
};

function completeProfile(step: Step): void {
  const wanted = PROFILE.filter((name) => isOn(step.flow[name]));
  const profile: Record<string, unknown> = auth.user_data.profile;
  const again = (): void => void setTimeout(() => completeProfile(step), 200);
  const cancel = (): void => step.hand('onCancel');
  // Right after a sign-in the profile is still on its way, and looks empty.
  if (wanted.length && !auth.isProfileLoaded) whenProfileIsThere(again, cancel);
  // What the business has taken out of the form can't be asked for, and the photo has a dialog of its own.
  else if (editable(wanted).some((name) => isUnset(profile[name]))) editData(wanted, again, cancel, '', wanted);
  else if (wanted.includes('photoURL') && isUnset(profile.photoURL)) editPicture(again, cancel);
  else step.hand('onSuccess');
}

function readCode(step: Step, text: unknown): void {
  const code = parseJson(text);
  if (!isRecord(code) || !Object.keys(code).length) {
    step.hand('onCancel');
    return;
  }
  const result: Record<string, unknown> = { ...code, 'QR-CODE-HASH': vrel.helpers.hashCode(JSON.stringify(code)) };
  if ('customer' in code) result.anumber ??= `MISSING-${random.string(10)}`;
  context.PushToGCData(step.workflowId, step.flowId, result);
  callBack(step);
  step.hand('onSuccess');
}
