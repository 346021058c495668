import { frameBucket, frameFolder } from '~/packages/core/documents/frameFolder'
import { readCachedSignedUrls, resolveStorageKeys } from '~/packages/core/files/signedUrls'
import { backendClient } from '~/packages/db/backendClient'

type Stored = { workspaceId: string; designId: string; hasAccount: boolean }

/** Small pictures of the frames of a design, which lie beside it. */
export function createFramePictures({ workspaceId, designId, hasAccount }: Stored) {
  const folder = frameFolder(workspaceId, designId)
  const files = backendClient.storage.from(frameBucket)
  return {
    /** Where those that are there are loaded from, by the ids of their frames. */
    async find(names: Map<string, string>): Promise<[id: string, address: string][]> {
      const keys = new Map(Array.from(names, ([id, name]) => [id, `${folder}/${name}`]))
      const addresses = await (hasAccount ? resolveStorageKeys : readCachedSignedUrls)([...keys.values()], frameBucket)
      return Array.from(keys).flatMap(([id, key]) => {
        const address = addresses[key]
        return address ? [[id, address]] : []
      })
    },
    /** Stores what is missing, one after the other, and takes away what shows a frame as it was. Says whether it came to an end. */
    async keep(names: Map<string, string>, draw: (id: string) => Promise<Blob | null | undefined>): Promise<boolean> {
      const { data, error } = await files.list(folder, { limit: 1000 })
      if (error) return false
      const stored = new Set(data.map(({ name }) => name))
      for (const [id, name] of names) {
        if (stored.has(name)) continue
        const picture = await draw(id)
        if (picture === undefined) return false
        // A colleague may have stored the same a moment ago.
        if (picture) await files.upload(`${folder}/${name}`, picture, { contentType: picture.type })
      }
      const wanted = new Set(names.values())
      const old = [...stored].filter((name) => !wanted.has(name))
      if (old.length > 0) await files.remove(old.map((name) => `${folder}/${name}`))
      return true
    },
  }
}

export type FramePictures = ReturnType<typeof createFramePictures>
