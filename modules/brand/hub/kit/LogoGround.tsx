import { useQuery } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { isPaleSignQuery } from '~/shared/brand/readLogo'

/** True greys, the same in both themes: a logo is judged on the grounds that it was made for. */
const [light, dark] = ['hsl(0 0% 91%)', 'hsl(0 0% 12%)']

/** What a logo stands on: dark for one that could not be seen on light. */
export function LogoGround({ address, children }: { address: string; children: ReactNode }) {
  const { data: isPale } = useQuery({ ...isPaleSignQuery(address), enabled: address !== '' })
  return (
    <span
      style={{ background: isPale ? dark : light }}
      className="flex size-full items-center justify-center overflow-hidden rounded-lg"
    >
      {children}
    </span>
  )
}
