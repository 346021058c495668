import { type ComponentProps, useCallback } from 'react'
import { PhoneField } from '~/shared/people/PhoneField'
import { TextProperty } from './properties'

type Props = Omit<ComponentProps<typeof TextProperty>, 'type' | 'Field'> & {
  /** Of the number, where the record says one. */
  country?: string | null
}

/** Its own file, as few pages have a phone number on them. */
export function PhoneProperty({ country, ...property }: Props) {
  const Field = useCallback(
    (field: ComponentProps<typeof PhoneField>) => <PhoneField {...field} countryCode={country} />,
    [country],
  )
  return <TextProperty {...property} Field={Field} />
}
