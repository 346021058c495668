import * as v from 'valibot'
import { isEmail } from '~/packages/core/people/isEmail'

const line = v.pipe(v.string(), v.trim(), v.maxLength(200))
const filled = v.pipe(line, v.nonEmpty())

export const customerFields = v.object({
  name: filled,
  email: v.pipe(line, v.check(isEmail, 'This is not an email address')),
  phone: v.optional(line),
  company: v.optional(line),
  note: v.optional(v.pipe(v.string(), v.maxLength(2000))),
})

export const shippingFields = v.object({
  address_line_1: filled,
  address_line_2: v.optional(line),
  city: filled,
  state: v.optional(line),
  /** Not every country has them. */
  postal_code: line,
  country: filled,
})
