import * as v from 'valibot'
import { knownZone } from '~/packages/core/calendar/zonedTime'

/** "Europe/Oslo" */
export const zone = v.pipe(
  v.string(),
  v.maxLength(60),
  v.check((name) => knownZone(name) !== undefined, 'There is no such time zone'),
)
