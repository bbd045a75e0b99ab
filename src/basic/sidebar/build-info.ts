import { escapeHtml } from '../../pure/escape-html';
import { leadToBeta } from '../../pure/hidden-door';

/** The number of the build. Its dialog tells of the device, and hides the door to the experimental mode. */
export function buildEntry(): JQuery {
  return vrel.ele.div('menu-opt build-info f-10', buildName()).on('click', showBuildInfo);
}

const buildName = (): string => `Build ${options.version.replace(/\./g, '')}`;

const NOT_SHOWN = ['uuid', 'isVirtual', 'cordova', 'getInfo'];

function showBuildInfo(): void {
  const fields = Object.entries(isDeviceApp ? device : { ...device, ...aboutBrowser() })
    .filter(([name, value]) => !NOT_SHOWN.includes(name) && ['string', 'number', 'boolean'].includes(typeof value))
    .flatMap(([name, value]) => [
      vrel.ele.new('strong', escapeHtml(name.toUpperCase()), 'block w-100'),
      vrel.ele.div('block w-100', escapeHtml(value)).css('padding-bottom', 12),
    ]);
  const settings = { no_fullscreen: true, cancel_btn_text: label('close') };
  const dialog = vrel.modal.new(buildName(), vrel.ele.div('block', fields), true, [], null, settings);

  const area = dialog.find('.vrelModal-wrap');
  area.off().on('click', () => {
    area.css('background', 'var(--tint)');
    setTimeout(() => area.css('background', 'transparent'), 100);
  });
  leadToBeta(area);
}

/** What helps the support where no shell tells of the device. */
const aboutBrowser = () => ({
  version: options.version,
  browser: navigator.userAgent,
  window: `${window.innerWidth} × ${window.innerHeight}`,
});
