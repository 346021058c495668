import { normalizeDialNumber } from '~/packages/core/phones/dialNumber'
import type { KeptMember } from './ringGroupsData'

/** A member by whatever it rings at: nobody is in a group twice. */
export const placeOf = ({ member_user_id, member_e164 }: KeptMember): string => member_user_id ?? member_e164 ?? ''

/** A number as it is dialled from the country of the workspace; undefined for what is none. */
export function outsideNumber(written: string, homeCountry: string | undefined): string | undefined {
  const number = normalizeDialNumber(written, { homeCountry })
  return /^\+[1-9]\d{6,14}$/.test(number) ? number : undefined
}
