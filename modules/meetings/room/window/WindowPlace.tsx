import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { offerPlace } from './windowPlace'

/** In the panel, above the account. */
export const PanelPlace = () => <div ref={offerPlace} />

/** On phones, below the top bar. */
export function PhonePlace() {
  const isPhone = useMatchMedia('(max-width: 47.99rem)')
  return isPhone && <div ref={offerPlace} />
}
