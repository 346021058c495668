import { readdirSync, readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import { settings } from './settings'

/** What our own processes and tools tell each other. */
const between = /^(NODE_ENV|INIT_CWD|SAMPLE_PASSWORD|RELEASE_FOLDER|OUTSIDE_ADDRESS|BUILD_ID|(TEST|OTHER|SITE)_\w+)$/

it('knows every setting that the code reads', () => {
  const known = new Set(settings.map(({ name }) => name))
  const unknown = ['app', 'backend', 'modules', 'packages', 'shared'].flatMap((folder) =>
    readdirSync(folder, { recursive: true, encoding: 'utf8' })
      .filter((file) => /(?<!\.test|\.d)\.tsx?$/.test(file))
      .flatMap((file) => {
        const source = readFileSync(`${folder}/${file}`, 'utf8')
        const taken = Array.from(source.matchAll(/\{([^{}]*)\}\s*=\s*process\.env/g), ([, names = '']) => names).join()
        const named = [
          ...source.matchAll(/\b(?:env|settings)\??\.([A-Z]+(?:_[A-Z\d]+)+)\b/g),
          ...taken.matchAll(/\b([A-Z]+(?:_[A-Z\d]+)+)\b/g),
        ]
        return named.flatMap(([, name = '']) =>
          known.has(name) || between.test(name) ? [] : [`${folder}/${file} reads ${name}`],
        )
      }),
  )
  expect(unknown, 'Say in packages/core/settings/settings.ts what these are for').toEqual([])
})
