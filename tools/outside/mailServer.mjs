import { SMTPServer } from 'smtp-server'

/** Stands in for a mail server: it keeps what it takes, knows nobody called "gone", and has no time for "busy" at first. */
export async function runMailServer() {
  const taken = new Map()
  const tried = new Set()
  const server = new SMTPServer({
    authOptional: true,
    disabledCommands: ['AUTH', 'STARTTLS'],
    logger: false,
    onRcptTo({ address }, _session, answer) {
      const [name] = address.split('@')
      const isBusy = name.startsWith('busy') && !tried.has(address)
      tried.add(address)
      const code = name.startsWith('gone') ? 550 : isBusy ? 451 : undefined
      answer(code && Object.assign(new Error(code === 550 ? 'No such person' : 'Later'), { responseCode: code }))
    },
    async onData(stream, { envelope }, answer) {
      const raw = Buffer.concat(await stream.toArray()).toString()
      for (const { address } of envelope.rcptTo) taken.set(address, [...(taken.get(address) ?? []), raw])
      answer()
    },
  })
  await new Promise((resolve) => server.listen(0, '127.0.0.1', resolve))
  server.server.unref()
  return {
    address: `smtp://127.0.0.1:${server.server.address().port}`,
    takenFor: (address) => taken.get(address) ?? [],
    stop: () => server.close(),
  }
}
