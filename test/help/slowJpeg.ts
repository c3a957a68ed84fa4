const segment = (marker: number, ...data: number[]) => [0xff, marker, 0, data.length + 2, ...data];

/** A JPEG of 1408 × 1408 pixels in 724 kB that takes some ten seconds to decode: its 60,000 scans change nothing. */
export function slowJpeg() {
  const side = [1408 >> 8, 1408 & 255];
  const blocks = (1408 / 8) ** 2;
  const noLongCodes = new Array(15).fill(0);
  const start = [
    ...[0xff, 0xd8],
    ...segment(0xdb, 0, ...new Array(64).fill(1)),
    ...segment(0xc2, 8, ...side, ...side, 1, 1, 0x11, 0),
    // Each of the two code tables has a single code: "no difference", and "nothing in the next 2 ** 14 blocks or more".
    ...segment(0xc4, 0x00, 1, ...noLongCodes, 0),
    ...segment(0xc4, 0x10, 1, ...noLongCodes, 0xe0),
    ...segment(0xda, 1, 1, 0, 0, 0, 0),
    ...new Array(blocks / 8).fill(0),
  ];
  const nothing = ((blocks - 2 ** 14) << 1) | 1;
  const scan = Buffer.from([...segment(0xda, 1, 1, 0, 1, 63, 0), nothing >> 8, nothing & 255]);
  return Buffer.concat([Buffer.from(start), ...new Array(60_000).fill(scan), Buffer.from([0xff, 0xd9])]);
}
