const words = (x: number, y: number, size: number, color: string, text: string, anchor = 'start') =>
  `<text x="${x}" y="${y}" font-family="sans-serif" font-size="${size}" fill="${color}" text-anchor="${anchor}">${text}</text>`

/** Pages on which fields can be placed while an envelope has no document. */
export const samplePages = (count = 1): string[] =>
  Array.from({ length: count }, (_, index) => {
    const page = [
      '<svg xmlns="http://www.w3.org/2000/svg" width="612" height="792"><rect width="612" height="792" fill="white"/>',
      words(306, 80, 24, '#333', 'Sample Agreement', 'middle'),
      words(306, 106, 14, '#888', `Page ${index + 1}`, 'middle'),
      '<line x1="72" y1="130" x2="540" y2="130" stroke="#ddd"/>',
      words(72, 170, 12, '#555', 'This is a sample document for field placement.'),
      words(72, 192, 12, '#555', 'Drag fields from the left panel onto this document.'),
      words(72, 680, 12, '#555', `Signature: ${'_'.repeat(25)}`),
      words(72, 710, 12, '#555', `Date: ${'_'.repeat(15)}`),
      '</svg>',
    ]
    return `data:image/svg+xml,${encodeURIComponent(page.join(''))}`
  })
