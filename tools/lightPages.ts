import type { Plugin } from 'vite'

const many = 200
const most = 600_000

/** Ends a build in which a large package came along with nearly every page: nobody would see that on a quick connection. */
export function lightPages(): Plugin {
  return {
    name: 'light-pages',
    apply: 'build',
    generateBundle(_options, bundle) {
      const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
      const users = new Map<string, number>()
      for (const file of chunks.flatMap((chunk) => chunk.imports)) users.set(file, (users.get(file) ?? 0) + 1)
      for (const { fileName, code, modules } of chunks) {
        if ((users.get(fileName) ?? 0) < many || code.length < most) continue
        const largest = Object.entries(modules).toSorted(
          ([, one], [, other]) => other.renderedLength - one.renderedLength,
        )
        const names = largest.slice(0, 3).map(([name]) => name)
        this.error(`Nearly every page would load these, see tools/sharedFiles.ts: ${names.join(', ')}`)
      }
    },
  }
}
