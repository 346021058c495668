import { LandingRedirect } from '~/app/src/landing/LandingRedirect'
import { HomeScreen } from './HomeScreen'

/** Home, unless the person or their workspace starts elsewhere. */
export function ArrivalScreen() {
  return (
    <LandingRedirect>
      <HomeScreen />
    </LandingRedirect>
  )
}
