import { useSearchParams } from 'react-router'

/** The file that the address names, and the way to another one or to none. */
export function useOpenAsset() {
  const [params, setParams] = useSearchParams()
  const openId = params.get('asset')
  const open = (id: string | null) =>
    setParams(
      (before) => {
        if (id) before.set('asset', id)
        else before.delete('asset')
        return before
      },
      // Leafing through files leaves one step behind.
      { replace: openId !== null },
    )
  return { openId, open }
}
