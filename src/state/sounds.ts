import type { Unset } from '../pure/nothing';

type Player = HTMLAudioElement & { replay(): void };

/** Tones 13 and 17 were recorded as waves. */
const fileOf = (tone: string | number): string =>
  `${globalThis.$basedir}media/sound/${tone}.${[13, 17].includes(Number(tone)) ? 'wav' : 'mp3'}`;

/** The station's tones: the numbers from `list[0]` up to `list[1]`, the last one not included, and "ios". */
export const sounds = {
  list: [1, 19],
  players: {} as Record<string, Player>,

  /** Puts a player for the tone on the page, in place of an earlier one of the same name. */
  add(name: string, tone: string | number, play = false): void {
    sounds.players[name]?.remove();
    const player = document.createElement('audio') as Player;
    const source = document.createElement('source');
    Object.assign(source, { id: `sound_${name}`, src: fileOf(tone), type: 'audio/mpeg' });
    player.append(source);
    player.replay = () => {
      player.pause();
      player.currentTime = 0;
      // Browsers refuse sound until the page was touched once.
      player.play()?.catch(() => {});
    };
    document.body.append(player);
    sounds.players[name] = player;
    player.load();
    if (play) player.replay();
    else loadInTouch(player);
  },

  play(name: string, callback?: (() => void) | Unset): void {
    if (!globalThis.isDeviceApp) {
      sounds.players[name].replay();
      if (callback) setTimeout(callback, 200);
      return;
    }
    const file = sounds.players[name].querySelector('source')?.getAttribute('src');
    const folder = globalThis.platform === 'ANDROID' ? '/android_asset/www/' : '';
    new Media(`${folder}${file}`, callback || undefined, () => {}).play();
  },
};

const TOUCHES = ['touchend', 'click', 'keydown'];

/** Some browsers never let a player sound by itself unless it was loaded or started while somebody touched the page. */
function loadInTouch(player: Player): void {
  const load = ({ isTrusted }: Event): void => {
    const isActive = navigator.userActivation?.isActive;
    // The app's own clicks allow nothing, nor does a finger that has scrolled.
    if (!isTrusted || isActive === false) return;
    // Safari before 16.4 doesn't tell whether one has: there each touch loads until the player was heard, or has gone.
    if (isActive || player.played.length || !player.isConnected)
      for (const touch of TOUCHES) document.removeEventListener(touch, load, true);
    if (player.paused) player.load();
  };
  for (const touch of TOUCHES) document.addEventListener(touch, load, true);
}
