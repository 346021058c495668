import { useSearchParams } from 'react-router'

/** Which source is open stands in the address, so that whoever agrees at a service comes back to it. */
export function useOpenSource(): [source: string | null, open: (source: string | null) => void] {
  const [params, setParams] = useSearchParams()
  const open = (source: string | null) =>
    setParams(
      (before) => {
        if (source) before.set('from', source)
        else before.delete('from')
        return before
      },
      { replace: true },
    )
  return [params.get('from'), open]
}
