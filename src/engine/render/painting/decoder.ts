/** Decodes a picture from the web, and returns it with the given width. */
addEventListener('message', async ({ data: [file, resizeWidth] }: MessageEvent<[Blob, number]>) => {
  const image = await createImageBitmap(file, { resizeWidth, resizeQuality: 'high' });
  postMessage(image, { transfer: [image] });
});
