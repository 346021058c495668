const renders = new Map()

/** A renderer of videos, which needs to be asked twice. What is called "broken" fails. */
export default {
  answers: { 'renderer.example': undefined },
  receive({ method, headers }, path, bytes) {
    if (headers.authorization !== 'Bearer secret') return { status: 401 }
    if (method === 'POST') {
      const order = JSON.parse(bytes)
      const render_id = `${order.id}-${renders.size}`
      renders.set(render_id, { order, asked: 0 })
      return { body: { render_id } }
    }
    const render = renders.get(path.split('/').at(-1))
    if (!render) return { status: 404 }
    if (render.asked++ === 0) return { body: { status: 'rendering' } }
    const { keyword, target_platform } = render.order
    if (keyword === 'broken') return { body: { status: 'failed', error: 'The renderer ran out of time' } }
    return { body: { status: 'finished', output_url: `https://renderer.example/${keyword}-${target_platform}.mp4` } }
  },
}
