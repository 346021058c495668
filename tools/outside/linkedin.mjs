const posts = []

/** LinkedIn, which tells what was published there with a word. */
export default {
  consent: 'www.linkedin.com/oauth/v2/authorization',
  tokens: 'www.linkedin.com/oauth/v2/accessToken',
  answers: { 'api.linkedin.com': undefined },
  receive({ method, headers, url }, path, bytes) {
    const { searchParams } = new URL(url, 'http://outside')
    if (searchParams.has('published')) {
      return { body: posts.filter(({ commentary }) => commentary.includes(searchParams.get('published'))) }
    }
    if (!headers.authorization?.startsWith('Bearer ')) return { status: 401, body: {} }
    if (path.endsWith('/userinfo')) return { body: { sub: 'kari', name: 'Kari Lunde', email: 'kari@outside.example' } }
    if (path.endsWith('/images')) {
      const uploadUrl = 'https://www.linkedin.com/dms-uploads/plate'
      return { body: { value: { uploadUrl, image: 'urn:li:image:plate' } } }
    }
    if (method === 'PUT') return { status: bytes.length > 0 ? 201 : 400, body: {} }
    const post = JSON.parse(bytes)
    if (post.commentary.includes('refused')) return { status: 422, body: { message: 'This post is a copy' } }
    posts.push(post)
    if (post.commentary.includes('unanswered')) return { status: 504, body: {} }
    return { status: 201, made: `urn:li:share:${posts.length}`, body: {} }
  },
}
