import { useQuery } from '@tanstack/react-query'

/** The code of an address as cameras read it. It stands on white in both themes. */
export function ScanCode({ address, label }: { address: string; label: string }) {
  const { data } = useQuery({
    queryKey: ['code', address],
    queryFn: async () => (await import('uqr')).renderSVG(address, { border: 1 }),
    staleTime: Infinity,
  })
  return (
    <span className="block aspect-square w-full rounded-md bg-white">
      {data && <img alt={label} src={`data:image/svg+xml;base64,${btoa(data)}`} className="size-full" />}
    </span>
  )
}
