import { readFileSync, statSync } from 'node:fs'
import { join } from 'node:path'

/** The most script that a page may bring at its first visit, in kB as it is sent. What a page asks for once it stands comes to that. */
const limits = {
  'index.html': {
    '/home': 295,
    // With all that is fetched while nobody touches it.
    '/home within three seconds': 377,
    '/create': 322,
    others: 504,
    '/centre': 506,
    '/create/templates/fill': 511,
    '/customers/websites': 513,
    '/create/email-editor': 533,
    '/create/website-editor': 573,
    '/create/video-editor': 563,
    '/create/video-editor/editor': 563,
    '/create/video-editor/projects': 563,
    '/create/sheet': 604,
    '/create/photo-editor': 666,
    // With what draws the design before React is there.
    '/create/editor': 738,
    '/create/document-editor': 834,
  },
  'visitors.html': {
    others: 132,
    '/brand/portals/shop/:token': 136,
    '/p/e/:token': 137,
    '/p/proposal/:token': 141,
    '/p/d/:token': 188,
    '/p/meet/:token': 188,
  },
}

const sent = (file) => {
  try {
    return statSync(`${file}.gz`).size
  } catch {
    return statSync(file).size
  }
}

/** How much each page of a document brings, by its address. */
function pageSizes(folder, name) {
  const html = readFileSync(join(folder, name), 'utf8')
  const [, table = '{}'] = /<script[^>]* id="page-files">(.*?)<\/script>/s.exec(html) ?? []
  const { names = [], pages = {}, later = {} } = JSON.parse(table)
  const first = [...html.matchAll(/ (?:src|href)="\/(assets\/[^"]+\.js)"/g)].map(([, file]) => file)
  const [, drawing] = /data-drawing="(.+?)"/.exec(html) ?? []
  const sum = (files) =>
    [...new Set(files)]
      .filter((file) => file.endsWith('.js'))
      .reduce((all, file) => all + sent(join(folder, file)), 0) / 1000
  const filesOf = (path) => [
    ...first,
    ...(path === '/create/editor' && drawing ? [drawing] : []),
    ...[...pages[path], ...(later[path] ?? [])].map((index) => names[index]),
  ]
  const sizes = Object.keys(pages).map((path) => [path, sum(filesOf(path))])
  return '/home' in pages ? [...sizes, ['/home within three seconds', sum([...filesOf('/home'), ...soon])]] : sizes
}

const folder = process.argv[2] ?? '.build/app'
/** What every page fetches once it stands, by `earlyFiles.ts`. */
const soon = JSON.parse(readFileSync(join(folder, 'soon.json'), 'utf8'))
const over = Object.entries(limits).flatMap(([name, most]) =>
  pageSizes(folder, name).flatMap(([path, size]) => {
    const limit = most[path] ?? most.others
    return size > limit ? [`${path} brings ${Math.ceil(size)} kB of script, and may bring ${limit}`] : []
  }),
)
if (over.length > 0) {
  console.log(over.join('\n'))
  process.exit(1)
}
