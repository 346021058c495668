import { changePost } from '~/modules/create/shortVideos/postsData'
import { storedPictures, type PictureDraft } from './pictureDraft'
import { uploadImages } from './storePictures'

type Told = { onDraft: (draft: PictureDraft) => void; onSaved: (isSaved: boolean) => void }

/** In milliseconds after the last change. */
const rest = 700

/** Stores the pictures of a post and what is written on them, also after the page was left. */
export function createPictureSaver(
  postId: string,
  workspaceId: string,
  start: PictureDraft,
  { onDraft, onSaved }: Told,
) {
  let draft = start
  let stored = JSON.stringify(storedPictures(start))
  let timer: ReturnType<typeof setTimeout> | undefined
  let running: Promise<void> = Promise.resolve()

  const waiting = () =>
    [...draft.slides, ...(draft.logo.url ? [{ ...draft.logo, id: 'logo', url: draft.logo.url }] : [])].filter(
      ({ picture }) => !picture,
    )
  const isOpen = () => waiting().length > 0 || JSON.stringify(storedPictures(draft)) !== stored

  const work = async () => {
    const pictures = waiting()
    if (pictures.length > 0) {
      const answers = await uploadImages(
        pictures.map(({ url }) => url),
        workspaceId,
        crypto.randomUUID(),
      )
      const names = new Map(answers.flatMap(({ originalUrl, name }) => (name ? [[originalUrl, name] as const] : [])))
      const { slides, logo } = draft
      draft = {
        ...draft,
        slides: slides.map((slide) => ({ ...slide, picture: slide.picture ?? names.get(slide.url) })),
        logo: { ...logo, picture: logo.picture ?? names.get(logo.url ?? '') },
      }
      onDraft(draft)
    }
    const next = storedPictures(draft)
    const written = JSON.stringify(next)
    if (written !== stored) {
      await changePost(postId, { picture_data: next })
      stored = written
    }
    if (waiting().length > 0) throw new Error('Some pictures could not be stored')
  }
  /** One after the other, or an older state could come last. */
  const save = (): Promise<void> => {
    clearTimeout(timer)
    running = running
      .catch(() => undefined)
      .then(async () => {
        if (isOpen()) await work()
        onSaved(!isOpen())
      })
    return running
  }
  return {
    isOpen,
    save,
    change(edit: (now: PictureDraft) => PictureDraft) {
      draft = edit(draft)
      onDraft(draft)
      onSaved(false)
      clearTimeout(timer)
      timer = setTimeout(() => void save().catch(() => undefined), rest)
    },
  }
}
