import { cp, mkdir, mkdtemp, rm, stat, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it } from 'vitest'
import { lockFolder } from './lockFolder'

it('is kept out of the folder of a running server, and not out of its copy', async () => {
  const place = await mkdtemp(join(tmpdir(), 'zorvex-lock-'))
  const [original, copy] = [join(place, 'original'), join(place, 'copy')]
  await mkdir(original)
  const lock = { process: process.ppid, address: 'http://other.example', folder: (await stat(original)).ino }
  await writeFile(join(original, 'server.lock'), JSON.stringify(lock))
  await cp(original, copy, { recursive: true })

  const mine = { address: 'http://mine.example', local: 'http://127.0.0.1:1' }
  await expect(lockFolder(original, mine)).rejects.toThrow('already runs at http://other.example')
  const unlock = await lockFolder(copy, mine)
  unlock()
  await rm(place, { recursive: true })
})
