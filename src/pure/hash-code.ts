/** A 32-bit hash as decimal text. Files on devices are named after it, so its values must never change. */
export function hashCode(text: unknown): string {
  const units = (text ?? '') as string;
  let hash = 0;
  for (let i = 0; i < units.length; i++) hash = (31 * hash + units.charCodeAt(i)) | 0;
  return String(hash);
}
