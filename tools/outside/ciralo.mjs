const jobs = new Map()

/** Takes errors to fix. `?status=` moves a job on, as its own people would. */
export default {
  answers: { 'ciralo.example': undefined },
  receive({ method, headers, url }, path, bytes) {
    if (headers.authorization !== 'Bearer ciralo-key') return { status: 401, body: {} }
    if (method === 'POST') {
      const id = `job-${jobs.size + 1}`
      jobs.set(id, { id, status: 'created', sent: JSON.parse(bytes) })
      return { status: 201, body: { id, status: 'created' } }
    }
    const job = jobs.get(path.split('/').at(-1))
    const status = new URL(url, 'http://outside').searchParams.get('status')
    if (job && status) job.status = status
    return { body: job ?? { status: 'ready' } }
  },
}
