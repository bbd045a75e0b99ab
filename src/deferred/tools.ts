import { beta } from './experimental';
import { custom_modules } from './modules';
import { content, orm } from './records';
import { station, stationPlatform } from './station';
import { getToken, loginDialog, requestTokens, tokenSuccess } from './station/login';
import { showOrderGroup } from './station/orders/order-group';
import { sidebar } from './station/sidebar';
import { qable } from './tables';
import { structToTable } from './tables/static';
import { xlsx } from './tables/static/xlsx';

/** What few guests ever need, by its page name: it comes in a script of its own, after all that they do. */
export const members = {
  'vrel.app.backend_user_types.auth.getToken': getToken,
  'vrel.app.backend_user_types.auth.tokenSuccess': tokenSuccess,
  'vrel.app.modals.loginDialog': loginDialog,
  'vrel.beta': beta,
  'vrel.content': content,
  'vrel.custom_modules': custom_modules,
  'vrel.helpers.structToTable': structToTable,
  'vrel.orm': orm,
  'vrel.orders.showOrderGroup': showOrderGroup,
  'vrel.platforms.station.example_data.create': stationPlatform.exampleData.create,
  'vrel.platforms.station.example_data.save': stationPlatform.exampleData.save,
  'vrel.platforms.station.forms.settings': stationPlatform.openSettingsMenu,
  'vrel.platforms.station.helpers': stationPlatform.helpers,
  'vrel.platforms.station.init': stationPlatform.init,
  'vrel.platforms.station.modules.all': stationPlatform.modules.all,
  'vrel.platforms.station.modules.dashboard': stationPlatform.modules.dashboard,
  'vrel.platforms.station.modules.settings': stationPlatform.modules.settings,
  'vrel.platforms.station.modules.customize': stationPlatform.modules.customize,
  'vrel.platforms.station.modules.contentPlayer': stationPlatform.modules.contentPlayer,
  'vrel.platforms.station.settings': stationPlatform.settings,
  'vrel.platforms.station.workflows': stationPlatform.workflows,
  'vrel.plugins.xlsx': xlsx,
  'vrel.qable': qable,
  'vrel.sidebar': sidebar,
  'vrel.station': station,
  'vrel.tokenizer.request': requestTokens,
};
