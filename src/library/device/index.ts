import { filetransfer } from './filetransfer';
import { imgCache } from './image-cache';
import { tokenizer } from './tokenizer';
import { weather } from './weather/weather';

export const modules = { filetransfer, tokenizer };

export const plugins = { imgCache, weather };
