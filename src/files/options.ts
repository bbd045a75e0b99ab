import { options, protocol, qk_options } from '../state/options';

Object.assign(window, { options, protocol, qk_options });
