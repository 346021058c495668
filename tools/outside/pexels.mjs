import { readFile } from 'node:fs/promises'

const photo = (id) => ({
  id,
  width: 3000,
  height: 2000,
  alt: id === 3 ? '' : `Mug ${id}`,
  photographer: 'Ida Strand',
  src: Object.fromEntries(['large2x', 'large', 'medium'].map((size) => [size, `https://images.pexels.com/${id}.svg`])),
})

const film = {
  id: 7,
  width: 1920,
  height: 1080,
  duration: 12,
  image: 'https://images.pexels.com/7.svg',
  url: 'https://www.pexels.com/video/7/',
  user: { name: 'Ida Strand' },
  video_files: [
    { quality: 'hd', file_type: 'video/mp4', width: 1920, height: 1080, link: 'https://videos.pexels.com/7.webm' },
  ],
}
const clay = new URL('../../backend/sample/videos/films/wire-cut.webm', import.meta.url)

const drawing = `<svg xmlns="http://www.w3.org/2000/svg" width="300" height="200"><rect width="300" height="200" fill="#b9563a"/></svg>`

/** Stock photos, of which the third cannot be copied, and a film. Nothing is found for "nothing", and "broken" fails. */
export default {
  answers: { 'api.pexels.com': undefined, 'images.pexels.com': undefined, 'videos.pexels.com': undefined },
  async receive({ url, headers }, path) {
    if (path.startsWith('videos.')) return { film: await readFile(clay) }
    if (path.startsWith('images')) return path.endsWith('/3.svg') ? { status: 404 } : { drawing }
    if (headers.authorization !== 'kiln') return { status: 401, body: {} }
    const { searchParams } = new URL(url, 'http://outside')
    if (searchParams.get('query') === 'broken') return { status: 500, body: {} }
    const photos = searchParams.get('query') === 'nothing' ? [] : [photo(1), photo(2), photo(3)]
    if (path.includes('/videos/')) return { body: { videos: [film], total_results: 1 } }
    return { body: { photos, total_results: photos.length } }
  },
}
