import { useSearchParams } from 'react-router'

/** The open panel of an editor stands in the address as `tab`, so that a link opens the same one. */
export function usePanelInAddress(first: string | undefined) {
  const [params, setParams] = useSearchParams()
  const open = (next: string | undefined) =>
    setParams(
      (before) => {
        before.set('tab', next ?? 'none')
        before.delete('new')
        return before
      },
      { replace: true },
    )
  return [params.get('tab') ?? first, open] as const
}
