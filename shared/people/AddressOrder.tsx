import type { ReactNode } from 'react'

/** Where addresses go from the large to the small. */
const largeFirst = new Set(['CN', 'JP', 'KP', 'KR', 'TW'])

type Props = {
  /** Its code. */
  country: string | null | undefined
  street: ReactNode
  postcode: ReactNode
  city: ReactNode
  state?: ReactNode
}

/** The fields of an address in the order in which people of that country write it. */
export const AddressOrder = ({ country, street, postcode, city, state }: Props) =>
  largeFirst.has(country ?? '') ? (
    <>
      {postcode}
      {state}
      {city}
      {street}
    </>
  ) : (
    <>
      {street}
      {postcode}
      {city}
      {state}
    </>
  )
