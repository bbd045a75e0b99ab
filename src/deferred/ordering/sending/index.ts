import { failed } from './failures';
import { done } from './outcome';
import { start, validate } from './road';
import { order, orderSuccessful, resume } from './send';

/** The road of an order, in the order of its stages. None is lost, none is sent twice, and thanks are for one that arrived. */
export const orderRoad = { start, validate, order, done, failed, orderSuccessful, resume };
