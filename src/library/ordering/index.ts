import { customerBasket } from './basket';
import { comments } from './comments';
import { getStatusColor } from './status-colour';

export const modules = { basket: customerBasket, comments, orders: { getStatusColor } };
