import { mkdir, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it, vi } from 'vitest'
import { keepSecrets } from './keepSecrets'

it('keeps the secrets of a folder, and says what it costs when they are damaged or lost', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'zorvex-secrets-'))
  const path = join(folder, 'secrets.json')
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const first = await keepSecrets(folder)
  expect(await keepSecrets(folder)).toEqual(first)
  expect(warn).not.toHaveBeenCalled()

  for (const text of ['', '{"signingKey":"4f', '{}']) {
    await writeFile(path, text)
    await expect(keepSecrets(folder)).rejects.toThrow(/secrets.json is damaged.+everybody signs in again/)
    expect(await readFile(path, 'utf8')).toBe(text)
  }

  await rm(path)
  await mkdir(join(folder, 'files'))
  expect(await keepSecrets(folder)).toMatchObject({ isSecond: true })
  expect(warn).toHaveBeenCalledWith(expect.stringMatching(/secrets.json was lost.+everybody signs in again/))
  await rm(folder, { recursive: true })
})
