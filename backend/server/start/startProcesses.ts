import cluster, { type Worker } from 'node:cluster'

/**
 * Several processes answer at one port. Each is a server like any other on the same database; the first one prepares it before the
 * others begin. One that breaks off is replaced.
 */
export async function startProcesses(count: number): Promise<void> {
  let isEnding = false
  const startOne = (isReplacement = false): Promise<void> =>
    new Promise((opened) => {
      const worker = cluster.fork()
      let isOpen = false
      worker.once('message', () => {
        isOpen = true
        opened()
      })
      worker.once('exit', (code: number | null) => {
        // What fails at the first start would fail again, and has said why.
        if (!isEnding && !isOpen && !isReplacement) process.exit(code ?? 1)
        if (!isEnding) {
          console.error('A process broke off, and another one takes its place')
          // The database may be away for a moment, while the other processes go on.
          setTimeout(() => void (isEnding || startOne(true)), isOpen ? 0 : 5000)
        } else if (Object.keys(cluster.workers ?? {}).length === 0) process.exit(0)
      })
    })
  for (const signal of ['SIGINT', 'SIGTERM'] as const) {
    process.on(signal, () => {
      isEnding = true
      for (const worker of Object.values(cluster.workers ?? {}) as Worker[]) worker.process.kill('SIGTERM')
    })
  }
  await startOne()
  await Promise.all(Array.from({ length: count - 1 }, () => startOne()))
}
