const frame = (number) => ({
  id: `1:${number}`,
  name: `Screen ${number}`,
  type: 'FRAME',
  absoluteBoundingBox: { x: number * 500, y: 0, width: 390, height: 844 },
})

const drawing = (number) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="390" height="844" viewBox="0 0 390 844"><rect width="390" height="844" fill="#f4ecdf"/><rect x="24" y="96" width="342" height="200" rx="12" fill="#1f3f6e"/><text x="24" y="64" font-size="28" font-family="Golos Text" fill="#24453c">Screen ${number}</text></svg>`

/** One file of 60 frames. The token "kiln" opens it, and "stranger" belongs to somebody else. */
export default {
  answers: { 'api.figma.com': undefined, 'figma-pictures.example': undefined },
  receive({ url, headers }, path) {
    const { pathname, searchParams } = new URL(url, 'http://outside')
    const number = /frame-1:(\d+)/.exec(decodeURIComponent(pathname))?.[1]
    if (number) return { drawing: drawing(number) }
    const token = headers['x-figma-token']
    if (token !== 'kiln') return { status: token === 'stranger' ? 404 : 403, body: { err: 'Invalid token' } }
    if (path.includes('/images/')) {
      const ids = (searchParams.get('ids') ?? '').split(',')
      const images = Object.fromEntries(ids.map((id) => [id, `https://figma-pictures.example/frame-${id}`]))
      return { body: { err: null, images } }
    }
    const children = Array.from({ length: 60 }, (_, index) => frame(index + 1))
    return {
      body: { name: 'Web shop', document: { children: [{ id: '0:1', name: 'Phone', type: 'CANVAS', children }] } },
    }
  },
}
