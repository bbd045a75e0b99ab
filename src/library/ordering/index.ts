import { getStatus, getStatusColor } from '../../pure/rows/order-status';
import { customerBasket } from './basket';
import { comments } from './comments';
import { rules } from './rules';

export const modules = { basket: customerBasket, comments, orders: { getStatus, getStatusColor }, rules };
