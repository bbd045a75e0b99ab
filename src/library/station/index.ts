import { stationTables } from './tables';

export const platforms = { station: { ...stationTables } };
