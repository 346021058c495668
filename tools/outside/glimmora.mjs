const designs = ['Kiln opening', 'Price tags', 'Glaze chart'].map((name, index) => ({
  id: `d${index}`,
  name,
  folder: 'Old shop',
  width: 400,
  height: 300,
  pages: [
    { page_num: 1, svg: '<svg xmlns="http://www.w3.org/2000/svg" width="400" height="300"><circle r="9"/></svg>' },
  ],
}))
const files = ['Shelf.txt', 'Gone.txt'].map((name, index) => ({
  id: `f${index}`,
  name,
  type: 'text/plain',
  path: index === 0 ? '/files/f0' : '/files/none',
}))

/** The platform of the sister brand: two things at a time, and for one person nothing after the second until they ask again. */
export default {
  answers: { 'glimmora.example': undefined },
  receive({ url, headers }, path) {
    if (headers.authorization !== 'Bearer secret') return { status: 401 }
    if (path.endsWith('/files/f0')) return { body: 'A shelf' }
    const [, person, kind] = /users\/([^/]+)\/(designs|files)$/.exec(path) ?? []
    if (!kind) return { status: 404 }
    const all = kind === 'designs' ? designs : files
    const from = Number(new URL(url, 'http://outside').searchParams.get('from'))
    if (person === 'lost' && from === 2 && !lost.has(kind)) {
      lost.add(kind)
      return { status: 500 }
    }
    return { body: { total: all.length, items: all.slice(from, from + 2) } }
  },
}
const lost = new Set()
