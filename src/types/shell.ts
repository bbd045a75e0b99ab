/** What the shell of the installed app offers for links and codes. Its plug-ins may be missing. */
export interface Shell {
  InAppBrowser: { open(url: string, target: string, features?: string): void };
  plugins?: {
    browsertab?: BrowserTab;
    idfa?: TrackingPermission;
    fileOpener2?: FileOpener;
    SignInWithApple?: AppleSignIn;
    barcodeScanner?: Scanner;
  };
}

/** Lets people choose the app that opens a file of the device. */
export interface FileOpener {
  showOpenWithDialog(
    nativeUrl: string,
    mimeType: string,
    answers: { success(): void; error(error: { status: unknown; message: string }): void },
  ): void;
}

/** A file that the device keeps. */
export interface DeviceFile {
  file(described: (file: { type?: string | null }) => void, failed: () => void): void;
}

interface AppleSignIn {
  signin(
    wishes: { requestedScopes: number[] },
    done: (proof: { identityToken: string; user: string }) => void,
    failed: () => void,
  ): void;
}

/** A tab of the phone's browser, shown within the app. */
interface BrowserTab {
  isAvailable(answer: (isAvailable: boolean) => void, failed: () => void): void;
  openUrl(url: string, failed: () => void): void;
}

/** The question of iOS whether the app may follow its user into other apps and pages. */
export interface TrackingPermission {
  TRACKING_PERMISSION_NOT_DETERMINED: number;
  TRACKING_PERMISSION_DENIED: number;
  getInfo(): Promise<{ trackingLimited: boolean; trackingPermission?: number }>;
  requestPermission(): Promise<number>;
}

/** The plug-in of the push service. Older ones tell the device's id by `getIds`; there is none without a subscription. */
export interface PushService {
  promptForPushNotificationsWithUserResponse(answered: () => void): void;
  getIds?(answer: (ids?: { userId?: string | null }) => void): void;
  getDeviceState?(answer: (state?: { userId?: string | null }) => void): void;
}

interface Scanner {
  scan(read: (result: ScanResult) => void, failed: () => void, settings: object): void;
}

export interface ScanResult {
  text: string;
  format: string;
  cancelled: boolean;
}
