import { EmbeddedLook } from '~/modules/create/services/embed/EmbeddedLook'
import { fileAddresses } from '~/shared/editor/store/externalAccess'
import type { Design } from '~/shared/drawing/stored/design'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { PlayedFilm } from './PlayedFilm'

/** The file that was exported last for people outside. */
async function addressOf(project: Design & { shared_film?: string | null }, accessToken: string) {
  const { shared_film: key } = project
  const address = key && (await fileAddresses(accessToken)).urls[key]
  return address ? resolveMediaSrc(address) : undefined
}

/** The film of an access, to be watched within another site. */
export const EmbeddedFilm = () => (
  <EmbeddedLook read={addressOf}>
    {(address, { thumbnail_url: poster }) => (
      <main className="on-ink flex h-dvh items-center justify-center bg-frame text-foreground">
        <PlayedFilm address={address} poster={poster} />
      </main>
    )}
  </EmbeddedLook>
)
