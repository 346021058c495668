import { createSocket } from 'node:dgram'

/** Answers for the DNS in tests. Names that it was not told of do not exist. */
export async function runDnsServer() {
  const known = new Map()
  const types = { 5: 'CNAME', 15: 'MX', 16: 'TXT' }
  const label = (text) => Buffer.concat([Buffer.from([Buffer.byteLength(text)]), Buffer.from(text)])
  const nameOf = (text) => Buffer.concat([...text.split('.').map(label), Buffer.from([0])])
  const dataOf = {
    TXT: (value) => Buffer.concat((value.match(/.{1,255}/gs) ?? []).map(label)),
    CNAME: nameOf,
    MX: (value) => Buffer.concat([Buffer.from([0, 10]), nameOf(value)]),
  }

  const socket = createSocket('udp4')
  socket.on('message', (message, { port, address }) => {
    const labels = []
    let at = 12
    for (; message[at]; at += message[at] + 1) labels.push(message.toString('utf8', at + 1, at + 1 + message[at]))
    const question = message.subarray(12, at + 5)
    const type = message.readUInt16BE(at + 1)
    const records = known.get(labels.join('.').toLowerCase())
    const values = (records ?? []).filter((record) => record.type === types[type])
    const head = Buffer.alloc(12)
    message.copy(head, 0, 0, 2)
    head.writeUInt16BE(records ? 0x8180 : 0x8183, 2)
    head.writeUInt16BE(1, 4)
    head.writeUInt16BE(values.length, 6)
    const answers = values.map(({ type: name, value }) => {
      const data = dataOf[name](value)
      const front = Buffer.from([0xc0, 12, 0, type, 0, 1, 0, 0, 0, 1, 0, 0])
      front.writeUInt16BE(data.length, 10)
      return Buffer.concat([front, data])
    })
    socket.send(Buffer.concat([head, question, ...answers]), port, address)
  })
  await new Promise((resolve) => socket.bind(0, '127.0.0.1', resolve))
  socket.unref()
  return {
    address: `127.0.0.1:${socket.address().port}`,
    /** From now on a name has these records: `{ type: 'TXT', value }`. */
    tell: (name, records) => known.set(name.toLowerCase(), records),
    stop: () => socket.close(),
  }
}
