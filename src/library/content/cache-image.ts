import { HOSTS } from '../../pure/deployment';
import { isOn } from '../../pure/flag';
import { isUnset } from '../../pure/nothing';
import { storage } from '../core/storage';
import { imgCache } from '../device/image-cache';

const IN_STYLE = /url\((['"]?)(.*?)\1\)/;
const PROXY = 'localUser.iOSFileProxyEnabled';

/**
 * The address under which a picture is shown: that of its copy on the device, which is made when there is none yet, or
 * its own. An address that stands in a style as `url(...)` comes back in the same form.
 */
export function cacheImage(address: any, skipCache = false, stream = false): any {
  if (isUnset(address)) return address;
  const shown = (source: string): string => (!skipCache && localCopy(source)) || throughProxy(source, stream);
  if (!IN_STYLE.test(address)) return shown(String(address));
  return address.replace(
    IN_STYLE,
    (_all: string, quote: string, source: string) => `url(${quote}${shown(source)}${quote})`,
  );
}

/** Only an answer that comes at once counts: the picture is being drawn. */
function localCopy(source: string): string | undefined {
  // Designs also name gradients and data addresses here, which nobody can download.
  if (!isDeviceApp || !/^https?:\/\//i.test(source)) return undefined;
  let copy = source;
  const found = (address: string): void => {
    copy = address;
  };
  const missing = (): void => {
    vrel.log('in vrel.play -> picture not found, downloading it: ', source.split('?')[0]);
    ImgCache.cacheFile(source);
  };
  imgCache(() => ImgCache.getCachedFileURL(source, found, missing));
  return copy === source ? undefined : copy;
}

/** Some web views of iOS can't load files of the hosted service by themselves. Once needed, the proxy stays on. */
function throughProxy(source: string, stream: boolean): string {
  if (!isMobileAppIOS()) return source;
  if (isOn(whitelabel.connect?.kesto_ios_file_proxy)) storage.set(PROXY, 1);
  if (storage.get(PROXY) !== '1' || !source.includes(HOSTS.storedFiles)) return source;
  const query = `tktuq-cvqt-jdkjt?wlnqusj-cjzg-jziad-fyhxp&stream=${Number(stream)}&url=${encodeURIComponent(source)}`;
  return options.uri.wp + query;
}
