import { useLocation, useNavigate } from 'react-router'

export const shortVideosPath = '/create/glinto'

/** The post in view has no address of its own; it is a step of the browser's history. */
export function usePostInView() {
  const { state, search } = useLocation()
  const navigate = useNavigate()
  const id: unknown = typeof state === 'object' && state !== null && 'post' in state ? state.post : undefined
  return {
    postId: typeof id === 'string' ? id : undefined,
    open: (post: string) => void navigate({ pathname: shortVideosPath, search }, { state: { post } }),
    back: () => void navigate(-1),
  }
}
