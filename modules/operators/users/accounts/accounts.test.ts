import { expect, it } from 'vitest'
import { userOriginOf } from './accounts'

it.each([
  ['robin@glimmora.example', 'Glimmora'],
  ['robin@mail.glimmora.example', 'Mail'],
  ['Kim@ZORVEX.example', 'Zorvex'],
  ['ida@Outlook.example', 'Personal'],
  ['maya@halden.example', 'Halden'],
  ['nobody', 'Unknown'],
  ['', 'Unknown'],
  [null, 'Unknown'],
])('%s comes from %s', (email, label) => expect(userOriginOf(email).label).toBe(label))
