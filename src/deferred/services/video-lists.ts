import { alert } from '../../library/ui/elements/display/alert';
import { askService, serviceOf, serviceUrl } from './service';

type Items = Record<string, any>[];
type Listed = (items: Items) => void;
type List = 'channels' | 'playlists' | 'playlistItems';

/** Channels and playlists of the video service, each with its first 50 entries. Of an empty one nobody is told. */
export const youtube = {
  /** What was answered, by id, as long as the page lives. */
  channels: Object.create(null) as Record<string, Items>,
  playlists: Object.create(null) as Record<string, Items>,
  playlistItems: Object.create(null) as Record<string, Items>,

  getApiKey: (): string => global_settings.google_api_key || serviceOf('videos').key,

  /** For plug-ins. */
  getChannel: (id: string, callback: Listed): void => read('channels', id, { part: 'contentDetails', id }, callback),
  /** For plug-ins. */
  getPlaylist: (id: string, callback: Listed): void => read('playlists', id, { part: 'snippet', id }, callback),
  getPlaylistItems: readEntries,
  getVideos: readEntries,

  /** Says beside an input that its link, ".../channel/<id>", leads nowhere. For plug-ins. */
  checkIfExist(link: string, input: JQuery | HTMLElement): void {
    const found = (): void => void $('#errorMsg').remove();
    const missing = (): void => {
      if ($('#errorMsg').length) return;
      const message = alert('alert-danger', label('channel_missing')).attr('id', 'errorMsg');
      $(input).parent().append(message);
    };
    ask('channels', { part: 'contentDetails', id: link.split('/')[4] }, found, missing);
  },
};

function readEntries(playlistId: string, callback: Listed): void {
  read('playlistItems', playlistId, { part: 'snippet', playlistId }, callback);
}

function read(list: List, id: string, query: object, callback: Listed): void {
  const known = youtube[list][id];
  if (known) callback(known);
  else
    ask(list, { ...query, maxResults: 50 }, (items) => {
      youtube[list][id] = items;
      callback(items);
    });
}

function ask(list: List, query: object, found: Listed, missing = (): void => {}): void {
  const url = serviceUrl('videos', `youtube/v3/${list}`, { ...query, key: youtube.getApiKey() });
  askService({ url }, (reply) => (reply?.items?.length ? found(reply.items) : missing()), missing);
}
