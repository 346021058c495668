import { expect, it } from 'vitest'
import { askWorker } from './askWorker'

class IdleWorker extends EventTarget {
  onmessage = null
  onmessageerror = null
  onerror = null
  isRunning = true
  postMessage(): void {}
  terminate(): void {
    this.isRunning = false
  }
}

it('begins no other worker once it is closed, which nobody would end', async () => {
  const begun: IdleWorker[] = []
  const { ask, close } = askWorker<string, string>(() => {
    const worker = new IdleWorker()
    begun.push(worker)
    return worker
  })
  const asked = ask('draw')
  close()
  await expect(asked).rejects.toThrow('given up')
  await expect(ask('draw again')).rejects.toThrow('given up')
  expect(begun.map(({ isRunning }) => isRunning)).toEqual([false])
})
