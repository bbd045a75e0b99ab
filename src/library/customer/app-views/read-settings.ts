export function readSettings(uid: string, use: (settings: Record<string, any> | null) => void): void {
  new vrel.firebase.database()
    .expose()
    .get(`hotel_data/${uid}/settings`, 'once', 'value', (_key, settings) => use(settings));
}
