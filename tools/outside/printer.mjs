const numbers = new Map()

/** A printer that takes each order once, and refuses what has no copies to spare. */
export default {
  answers: { 'printer.example': undefined },
  receive({ headers }, _path, bytes) {
    if (headers.authorization !== 'Bearer secret') return { status: 401 }
    const { id, copies, file } = JSON.parse(bytes)
    if (!Buffer.from(file, 'base64').toString('latin1').startsWith('%PDF'))
      return { status: 422, body: { error: 'The file is not a PDF' } }
    if (copies > 5000) return { status: 422, body: { error: 'We print at most 5000 copies' } }
    if (!numbers.has(id)) numbers.set(id, `PR-${30_000 + numbers.size}`)
    return { body: { order_id: numbers.get(id) } }
  },
}
