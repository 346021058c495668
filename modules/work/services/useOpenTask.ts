import { useSearchParams } from 'react-router'

/** The task that the address names. */
export function useOpenTask() {
  const [params, setParams] = useSearchParams()
  return {
    openId: params.get('task') ?? undefined,
    hrefOf: ({ id }: { id: string }) => {
      const next = new URLSearchParams(params)
      next.set('task', id)
      next.delete('comment')
      return `?${next}`
    },
    close: () =>
      setParams((before) => {
        for (const name of ['task', 'comment']) before.delete(name)
        return before
      }),
  }
}
