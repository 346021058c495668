import * as v from 'valibot'

const isZone = (name: string) => {
  try {
    new Intl.DateTimeFormat('en', { timeZone: name })
    return true
  } catch {
    return false
  }
}

/** "Europe/Oslo" */
export const zone = v.pipe(v.string(), v.maxLength(60), v.check(isZone, 'There is no such time zone'))
