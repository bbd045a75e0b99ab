import { comments } from './comments';
import { getStatusColor } from './status-colour';

export const modules = { comments, orders: { getStatusColor } };
