const line = (y: number, width: number) => `<rect x="72" y="${y}" width="${width}" height="8" rx="4" fill="#e2e4e9"/>`

/** A page with nothing to read on it, so that one looks at what is around it. */
export const samplePaper = `data:image/svg+xml,${encodeURIComponent(
  [
    '<svg xmlns="http://www.w3.org/2000/svg" width="595" height="842"><rect width="595" height="842" fill="white"/>',
    '<rect x="72" y="84" width="230" height="18" rx="6" fill="#c9ccd4"/>',
    ...[140, 162, 184, 206, 250, 272, 294, 338, 360, 382, 404].map((y, index) => line(y, index % 4 === 3 ? 260 : 451)),
    '</svg>',
  ].join(''),
)}`
