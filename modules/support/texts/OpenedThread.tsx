import { useQuery } from '@tanstack/react-query'
import { useSearchParams } from 'react-router'
import { promptPart } from '~/packages/core/boot/promptPart'
import { textThreadQuery } from './textsData'

const TextThreadSheet = promptPart(() => import('./TextThreadSheet').then((file) => file.TextThreadSheet))

/** The conversation that the address names, beside the page. */
export function OpenedThread() {
  const [params, setParams] = useSearchParams()
  const id = params.get('thread') ?? ''
  const { data: [thread] = [] } = useQuery(textThreadQuery(id))
  const close = () =>
    setParams(
      (before) => {
        before.delete('thread')
        return before
      },
      { replace: true },
    )
  return id !== '' && thread && <TextThreadSheet key={thread.id} thread={thread} onClose={close} />
}
