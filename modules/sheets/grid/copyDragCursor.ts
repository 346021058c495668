const [back, front] = ['M8 8h12v12H8z', 'M4 16V4h12']

/** The sign for a block that is copied while it is pulled, readable on every ground. */
export function copyDragCursor(): string {
  const drawn = (color: string, width: number) =>
    `<g fill="none" stroke="${color}" stroke-width="${width}" stroke-linejoin="round"><path d="${back}"/><path d="${front}"/></g>`
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="24" height="24">${drawn('white', 4)}${drawn('black', 2)}</svg>`
  return `url("data:image/svg+xml,${encodeURIComponent(svg)}") 6 20, copy`
}
