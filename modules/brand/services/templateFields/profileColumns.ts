import type { SignatureVariables } from '~/packages/core/mail/signatureVariables'
import { normalName } from './normalName'
import type { TemplateField } from './templateField'

export type ProfileColumn = keyof SignatureVariables

/** By which names fields ask for what a profile knows. A longer name may end in one: "Agent email". */
const aliases: [name: string, column: ProfileColumn][] = [
  ['fullname', 'full_name'],
  ['firstname', 'first_name'],
  ['fornavn', 'first_name'],
  ['lastname', 'last_name'],
  ['surname', 'last_name'],
  ['etternavn', 'last_name'],
  ['jobtitle', 'job_title'],
  ['stilling', 'job_title'],
  ['department', 'department'],
  ['avdeling', 'department'],
  ['companyname', 'company'],
  ['email', 'email'],
  ['emailaddress', 'email'],
  ['epost', 'email'],
  ['phone', 'phone'],
  ['phonenumber', 'phone'],
  ['mobile', 'phone'],
  ['telefon', 'phone'],
  ['website', 'website'],
  ['nettsted', 'website'],
  ['linkedin', 'linkedin_url'],
  ['instagram', 'instagram_url'],
  ['portrait', 'avatar_url'],
  ['avatar', 'avatar_url'],
  ['profilepicture', 'avatar_url'],
  ['profilephoto', 'avatar_url'],
  ['headshot', 'avatar_url'],
]
/** Words that mean a person only alone: a "Product name" is nobody's. */
const alone: [name: string, column: ProfileColumn][] = [
  ['name', 'full_name'],
  ['yourname', 'full_name'],
  ['navn', 'full_name'],
  ['role', 'job_title'],
  ['position', 'job_title'],
  ['rolle', 'job_title'],
  ['company', 'company'],
  ['firma', 'company'],
]
const columns: ProfileColumn[] = [
  ...new Set([...aliases, ...alone].map(([, column]) => column)),
  'address',
  'display_name',
  'meeting_link',
]

type Asked = Pick<TemplateField, 'type' | 'label' | 'key' | '_serverTag' | '_profileFieldId'>

const fits = ({ type }: Asked, column: ProfileColumn) => type === (column === 'avatar_url' ? 'image' : 'text')

/** The column of a profile that a field is about. */
export function matchProfileColumn(field: Asked): ProfileColumn | null {
  const bound = columns.find((column) => column === field._profileFieldId)
  if (bound) return fits(field, bound) ? bound : null
  const key = /^(text|image)_/.test(field.key) ? undefined : field.key
  const names = [field._serverTag, field.label, key].map(normalName).filter(Boolean)
  const exact = new Map([...aliases, ...alone])
  const found = names.map((name) => exact.get(name)).find((column) => column && fits(field, column))
  if (found) return found
  for (const name of names) {
    const ending = aliases.find(
      ([alias, column]) => name.length >= alias.length + 3 && name.endsWith(alias) && fits(field, column),
    )
    if (ending) return ending[1]
  }
  return null
}
