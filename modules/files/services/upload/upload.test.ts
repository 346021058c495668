/*
 * Tries the checksum against Node's own and the upload queue against steps that stand in for
 * backend and network. The helper `queue` builds an upload step that hangs until the test releases
 * it, so a test can act while files are under way; some tests replace that step to fail or report
 * duplicates.
 */
import { createHash, randomBytes } from 'node:crypto'
import { expect, it, vi } from 'vitest'
import { createSha256 } from './sha256'
import { createUploads, type UploadSteps } from './uploadQueue'

it('computes the checksum of any length, in whatever pieces it comes', () => {
  // 55 and 56 lie on either side of the point where padding needs a second block; 63, 64 and 65
  // surround a full one.
  for (const length of [1, 55, 56, 63, 64, 65, 119, 5000]) {
    const bytes = randomBytes(length)
    const hash = createSha256()
    // 37 does not divide 64, so pieces straddle the block borders and the leftover bytes are
    // exercised.
    for (let at = 0; at < length; at += 37) hash.add(bytes.subarray(at, at + 37))
    expect(hash.finish()).toBe(createHash('sha256').update(bytes).digest('hex'))
  }
})

const place = { workspaceId: 'w', userId: 'u', folderId: 'target' }
const named = (...names: string[]) => names.map((name) => ({ file: new File(['x'], name) }))

function queue(changes: Partial<UploadSteps> = {}) {
  const stored: string[] = []
  const ends: (() => void)[] = []
  const steps: UploadSteps = {
    folders: async () => new Map([['A/B', 'b']]),
    upload: async ({ file }, folderId) => {
      await new Promise<void>((resolve) => ends.push(resolve))
      stored.push(`${folderId}/${file.name}`)
      return 'done'
    },
    isOnline: () => true,
    whenOnline: async () => undefined,
    ...changes,
  }
  const uploads = createUploads(steps)
  uploads.subscribe(() => undefined)
  const settle = async () => {
    // Each release frees places in which waiting files start and add new ends, hence the loop with
    // a short pause.
    while (ends.length > 0) {
      for (const end of ends.splice(0)) end()
      await vi.waitFor(() => undefined)
      await new Promise((resolve) => setTimeout(resolve, 5))
    }
    // Outlasts the 50 ms after which the queue drops its cached summary; without it a test could
    // read old counts.
    await new Promise((resolve) => setTimeout(resolve, 60))
  }
  // An upload begins only after some awaits, so right after `add` there is nothing to release yet.
  const begun = () => vi.waitFor(() => expect(ends.length).toBeGreaterThan(0))
  return { uploads, stored, settle, begun }
}

it('lets new files join what is under way, each in the folder it lay in', async () => {
  const { uploads, stored, settle, begun } = queue()
  uploads.add(named('1', '2', '3', '4', '5', '6'), place)
  await begun()
  uploads.add([{ file: new File(['x'], '7'), relativePath: 'A/B' }, ...named('8')], place)
  await settle()
  // Only 7 has a path, which the folder map turns into b; the others fall back to the folder of
  // the place.
  expect(stored.toSorted()).toEqual(['b/7', ...['1', '2', '3', '4', '5', '6', '8'].map((name) => `target/${name}`)])
  expect(uploads.summary()).toMatchObject({ total: 8, finished: 8, isRunning: false })
})

it('finishes what is under way when it is cancelled, and takes up the rest again', async () => {
  const { uploads, stored, settle, begun } = queue()
  uploads.add(named('1', '2', '3', '4', '5', '6', '7'), place)
  await begun()
  uploads.cancel()
  await settle()
  // Five run at once and cancelling leaves them alone, so of seven files two are still waiting and
  // become cancelled.
  expect(stored).toHaveLength(5)
  expect(uploads.summary().problems.map(({ status }) => status)).toEqual(['cancelled', 'cancelled'])
  uploads.retry()
  await begun()
  await settle()
  expect(stored).toHaveLength(7)
})

it('fetches what lies elsewhere when its turn comes, once more for another try, and under the same name here', async () => {
  const opened: string[] = []
  const keys: (string | undefined)[] = []
  const elsewhere = (name: string) => ({
    file: new File([], name),
    open: async () => {
      opened.push(name)
      if (name === 'gone') throw new Error('This file is no longer on the drive')
      return new File(['words'], name)
    },
  })
  const { uploads, settle } = queue({
    upload: async (item) => {
      keys.push(item.storageKey)
      // The step gets a copy of an item that had to be opened; the queue carries the key back,
      // which is why the second try sees it.
      item.storageKey ??= 'here'
      if (keys.length === 1) throw new TypeError('Failed to fetch')
      return item.file.size > 0 ? 'done' : { isDuplicate: true }
    },
  })
  const files = [elsewhere('far'), elsewhere('gone')]
  uploads.add(files, place)
  await settle()
  // The first try of far breaks off and it is opened again. Opening gone fails before the step is
  // reached, so only two keys are noted.
  expect({ opened, keys }).toEqual({ opened: ['far', 'gone', 'far'], keys: [undefined, 'here'] })
  expect(uploads.summary()).toMatchObject({ stored: 1, problems: [{ error: 'This file is no longer on the drive' }] })
  // The answer holds the file object first handed in, not the one fetched later, so callers can
  // match it to their own.
  expect(await uploads.stored(files.map(({ file }) => file))).toEqual([files[0]?.file])
})

it('goes on after a lost connection, names what was refused, and asks once about what is here already', async () => {
  let tries = 0
  const { uploads, settle } = queue({
    upload: async ({ file, choice }) => {
      // Only the first try fails, so the queue's own repeat gets lost through without `retry`.
      if (file.name === 'lost' && tries++ === 0) throw new TypeError('Failed to fetch')
      if (file.name === 'empty') throw new Error('The file is empty')
      return file.name.startsWith('twin') && !choice ? { isDuplicate: true } : 'done'
    },
  })
  uploads.add(named('lost', 'empty', 'twin 1', 'twin 2'), place)
  await settle()
  expect(uploads.summary()).toMatchObject({
    finished: 1,
    duplicates: [{}, {}],
    problems: [{ error: 'The file is empty' }],
  })
  uploads.choose('skip', uploads.summary().duplicates[0]?.id)
  await settle()
  expect(uploads.summary().duplicates).toHaveLength(1)
  uploads.choose('keep')
  await settle()
  // The lost file, the skipped twin and the kept twin are finished; the skipped one does not count
  // as stored, which leaves two.
  expect(uploads.summary()).toMatchObject({ finished: 3, stored: 2, duplicates: [] })
})
