import { customerBasket } from './basket';
import { comments } from './comments';
import { rules } from './rules';
import { getStatusColor } from './status-colour';

export const modules = { basket: customerBasket, comments, orders: { getStatusColor }, rules };
