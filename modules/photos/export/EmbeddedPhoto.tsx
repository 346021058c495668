import { EmbeddedLook } from '~/modules/create/services/embed/EmbeddedLook'
import type { Design } from '~/shared/drawing/stored/design'
import { photoPages } from './photoPages'

async function pictureOf(project: Design): Promise<string | undefined> {
  const { id, name, content, pages_json, canvas_width, canvas_height } = project
  const size = { canvas_width: canvas_width ?? 0, canvas_height: canvas_height ?? 0 }
  const { pages } = await photoPages(content ?? pages_json, { id, name, ...size })
  return pages[0]?.elements[0]?.imageSrc
}

/** The photo of an access, to be looked at within another site. */
export const EmbeddedPhoto = () => (
  <EmbeddedLook read={pictureOf}>
    {(picture, { name }) => (
      <main className="flex h-dvh items-center justify-center bg-stage p-4">
        <img src={picture} alt={name} className="max-h-full max-w-full object-contain" />
      </main>
    )}
  </EmbeddedLook>
)
