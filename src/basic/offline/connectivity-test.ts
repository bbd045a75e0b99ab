import { CONNECTIVITY, HOSTS } from '../../pure/deployment';
import { ping, reach } from './reach';

type Check = (callback: (isReachable: boolean) => void) => void;

const PAUSE = 1500;

const address =
  (url: string): Check =>
  (callback) =>
    reach(url, callback);

/** Shows, line by line, how far the connection reaches. Offered to plug-ins. */
export function kesto_connectivity_test(container: any): void {
  const checks: [title: string, check: Check][] = [
    [label('Internet Connection'), globalThis.isDeviceApp ? address(CONNECTIVITY.outside) : ping],
    [label('DNS Lookup'), ping],
    [label('Kestova API Endpoints'), ping],
    [label('Content Delivery Network'), address(storedPixel())],
  ];
  checks.forEach(([title, check], index) => {
    const result = vrel.ele.div('', vrel.ele.icon(icon.load));
    $(container).append(vrel.ele.row(title, result));
    setTimeout(() => check((isReachable) => showResult(result, isReachable)), (index + 1) * PAUSE);
  });
}

function showResult(result: JQuery, isReachable: boolean): void {
  const { check, close } = vrel.icons;
  const [color, mark] = isReachable ? ['button-green', check] : ['button-red', close];
  result.empty().append(vrel.ele.btn(color, vrel.ele.icon(mark)));
}

function storedPixel(): string {
  const { storageBucket, local } = options.hostedService;
  const host = local ? `http://${local.host}:${local.port}` : `https://${HOSTS.storedFiles}`;
  return `${host}/v0/b/${storageBucket}/o/${CONNECTIVITY.pixel}`;
}
