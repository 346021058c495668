import { useLocation, useSearchParams } from 'react-router'
import { promptPart } from '~/packages/core/boot/promptPart'

const ImportDialog = promptPart(() => import('./ImportDialog').then((file) => file.ImportDialog))

const sources = ['file', 'hubspot', 'apollo'] as const

/** Opens the import over any page whose address asks for it: empty, with a source, or with the id of one that has begun. */
export function ImportHost() {
  const { pathname } = useLocation()
  const [params, setParams] = useSearchParams()
  // The film editor takes "true" for itself.
  const named = params.get('import')
  if (named === null || named === 'true') return null
  const source = sources.find((one) => one === named)
  const open = (next: string | null) =>
    setParams(
      (before) => {
        if (next === null) before.delete('import')
        else before.set('import', next)
        return before
      },
      { replace: true },
    )
  return (
    <ImportDialog
      kind={pathname.startsWith('/customers/companies') ? 'companies' : 'contacts'}
      source={source === 'file' ? undefined : source}
      runId={source ? '' : named}
      onBegin={open}
      onClose={() => open(null)}
    />
  )
}
