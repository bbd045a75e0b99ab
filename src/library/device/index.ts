import { filetransfer } from './filetransfer';
import { imgCache } from './image-cache';
import { weather } from './weather/weather';

export const modules = { filetransfer };

export const plugins = { imgCache, weather };
