import { useLocation, useNavigate } from 'react-router'

export const shortVideosPath = '/create/glinto'

const steps = ['recorder', 'film', 'captions', 'pictures'] as const
/** What of a post is open: all of it, the recorder, its film, the captions of that, or its pictures. */
export type PostStep = (typeof steps)[number]
type Opened = { post?: unknown; step?: unknown; isAboveFilm?: unknown }

/** The post in view has no address of its own; it and its steps are steps of the browser's history. */
export function usePostInView() {
  const { state, search } = useLocation()
  const navigate = useNavigate()
  const { post, step, isAboveFilm }: Opened = typeof state === 'object' && state !== null ? state : {}
  const go = (to: { post: string; step?: PostStep; isAboveFilm?: boolean }, replace = false) =>
    void navigate({ pathname: shortVideosPath, search }, { state: to, replace })
  return {
    postId: typeof post === 'string' ? post : undefined,
    step: steps.find((one) => one === step),
    open: (id: string) => go({ post: id }),
    record: (id: string) => go({ post: id, step: 'recorder' }),
    /** With `replace` the browser's Back leads past the recorder. */
    showFilm: (id: string, replace?: boolean) => go({ post: id, step: 'film' }, replace),
    caption: (id: string) => go({ post: id, step: 'captions', isAboveFilm: step === 'film' }),
    /** The film is a step back from its captions. */
    isAboveFilm: isAboveFilm === true,
    makePictures: (id: string) => go({ post: id, step: 'pictures' }),
    back: () => void navigate(-1),
  }
}
