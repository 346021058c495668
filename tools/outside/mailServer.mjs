import { SMTPServer } from 'smtp-server'

/**
 * Stands in for a mail server, which keeps what it takes. At first it has no time for people called "busy", and no room for
 * those called "full". It takes the mail of people called "mute" and hangs up without an answer.
 */
export async function runMailServer() {
  const taken = new Map()
  const tried = new Set()
  const server = new SMTPServer({
    authOptional: true,
    disabledCommands: ['AUTH', 'STARTTLS'],
    logger: false,
    onRcptTo({ address }, _session, answer) {
      const [name] = address.split('@')
      const responseCode = tried.has(address) ? undefined : { busy: 451, full: 552 }[name]
      tried.add(address)
      answer(responseCode && Object.assign(new Error('No room here'), { responseCode }))
    },
    async onData(stream, { id, envelope }, answer) {
      const pieces = await stream.toArray().catch(() => undefined)
      // Cut off in the middle: nobody waits for an answer.
      if (!pieces) return
      const raw = Buffer.concat(pieces).toString()
      for (const { address } of envelope.rcptTo) taken.set(address, [...(taken.get(address) ?? []), raw])
      if (envelope.rcptTo.some(({ address }) => address.startsWith('mute@'))) {
        for (const { session, _socket } of server.connections) if (session.id === id) _socket.destroy()
        return
      }
      answer()
    },
  })
  // A backend that stops cuts its connections, which must not end the tests that share this server.
  server.on('error', (error) => error.code === 'ECONNRESET' || console.error('[mail server]', error.message))
  await new Promise((resolve) => server.listen(0, '127.0.0.1', resolve))
  server.server.unref()
  return {
    address: `smtp://127.0.0.1:${server.server.address().port}`,
    takenFor: (address) => taken.get(address) ?? [],
    stop: () => server.close(),
  }
}
