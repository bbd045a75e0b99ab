import {
  deleteObject,
  getBytes,
  getDownloadURL,
  getMetadata,
  listAll,
  ref,
  updateMetadata,
  uploadBytesResumable,
  uploadString,
} from 'firebase/storage';
import { expect, test } from 'vitest';
import { connectClient, startService } from '../../journeys/support/hosted-client';

test.each([
  ['small', 1000, [0, 1000]],
  ['large', 600_000, [0, 262_144, 600_000]],
])('a %s file goes up with progress and comes back as it was', async (_, size, progress) => {
  const service = await startService();
  const { storage } = connectClient(service);
  const content = Buffer.from(Array.from({ length: size }, (_, index) => index % 251));
  const file = ref(storage, 'uploads/a b-Z-menü_pdf.pdf');
  const seen: number[] = [];
  const task = uploadBytesResumable(file, content, { contentType: 'application/pdf' });
  task.on('state_changed', ({ bytesTransferred }) => seen.push(bytesTransferred));
  await task;
  expect([...new Set(seen)]).toEqual(progress);

  const address = await getDownloadURL(file);
  expect(address).toContain(`:${service.port}/v0/b/demo-local.firebasestorage.app/o/uploads%2Fa%20b-Z-men`);
  const reply = await fetch(address);
  expect(content.equals(Buffer.from(await reply.arrayBuffer()))).toBe(true);
  expect(Object.fromEntries(reply.headers)).toMatchObject({
    'content-type': 'application/pdf',
    'content-disposition': 'attachment',
    'x-content-type-options': 'nosniff',
  });

  await deleteObject(file);
  expect((await fetch(address)).status).toBe(404);
  await expect(getDownloadURL(file)).rejects.toMatchObject({ code: 'storage/object-not-found' });
});

test('an upload that broke off goes on where it stood', async () => {
  const service = await startService();
  const send = (address: string, command: string, body = '', offset = 0) => {
    const headers = { 'x-goog-upload-command': command, 'x-goog-upload-offset': String(offset) };
    return fetch(address, { method: 'POST', headers, body });
  };
  const files = `http://localhost:${service.port}/v0/b/demo-local.firebasestorage.app/o`;
  const address = String((await send(`${files}?name=notes`, 'start', '{}')).headers.get('x-goog-upload-url'));
  await send(address, 'upload', 'good ');
  expect((await send(address, 'upload', 'bad', 2)).status).toBe(400);
  expect((await send(address, 'query')).headers.get('x-goog-upload-size-received')).toBe('5');
  expect(service.storage.has('notes')).toBe(false);
  expect((await send(address, 'upload, finalize', 'day', 5)).headers.get('x-goog-upload-status')).toBe('final');
  expect(String(service.storage.get('notes')?.content)).toBe('good day');
});

test('files have metadata and stand in folders', async () => {
  const service = await startService();
  const { storage } = connectClient(service);
  const picture = ref(storage, 'uploads/photo.png');
  await uploadString(picture, 'data:image/png;base64,AAEC', 'data_url', { cacheControl: 'public, max-age=604800' });
  const reply = await fetch(service.storage.put('uploads/2026/menu.json', Buffer.from('{}'), 'application/json'));
  expect(await reply.json()).toEqual({});
  await updateMetadata(picture, { customMetadata: { table: '12' } });
  expect(await getMetadata(picture)).toMatchObject({
    name: 'photo.png',
    size: 3,
    contentType: 'image/png',
    cacheControl: 'public, max-age=604800',
    customMetadata: { table: '12' },
  });
  const { items, prefixes } = await listAll(ref(storage, 'uploads'));
  expect([...items, ...prefixes].map(({ fullPath }) => fullPath)).toEqual(['uploads/photo.png', 'uploads/2026']);

  service.reset();
  expect((await listAll(ref(storage))).prefixes.map(String)).toEqual([expect.stringMatching(/public$/)]);
  expect((await getBytes(ref(storage, 'public/pixel.png'))).byteLength).toBeGreaterThan(0);
});
