const photo = (id) => ({
  id,
  width: 3000,
  height: 2000,
  alt: id === 3 ? '' : `Mug ${id}`,
  photographer: 'Ida Strand',
  src: Object.fromEntries(['large2x', 'large', 'medium'].map((size) => [size, `https://images.pexels.com/${id}.svg`])),
})

/** Stock photos. Nothing is found for "nothing", and "broken" fails. */
export default {
  answers: { 'api.pexels.com': undefined, 'images.pexels.com': undefined },
  receive({ url, headers }, path) {
    if (headers.authorization !== 'kiln') return { status: 401, body: {} }
    const { searchParams } = new URL(url, 'http://outside')
    if (searchParams.get('query') === 'broken') return { status: 500, body: {} }
    const photos = searchParams.get('query') === 'nothing' ? [] : [photo(1), photo(2), photo(3)]
    if (path.includes('/videos/')) return { body: { videos: [], total_results: 0 } }
    return { body: { photos, total_results: photos.length } }
  },
}
