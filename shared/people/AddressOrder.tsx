import type { ReactNode } from 'react'
import { codeLast } from '~/packages/core/people/addressLines'

/** Where addresses go from the large to the small. */
const largeFirst = new Set(['CN', 'JP', 'KP', 'KR', 'TW'])

type Props = {
  /** Its code. */
  country: string | null | undefined
  street: ReactNode
  postcode: ReactNode
  city?: ReactNode
  state?: ReactNode
}

/** The fields of an address in the order in which people of that country write it. */
export function AddressOrder({ country, street, postcode, city, state }: Props) {
  const land = country ?? ''
  if (largeFirst.has(land))
    return (
      <>
        {postcode}
        {state}
        {city}
        {street}
      </>
    )
  return (
    <>
      {street}
      {!codeLast.has(land) && postcode}
      {city}
      {state}
      {codeLast.has(land) && postcode}
    </>
  )
}
