import { expect, it } from 'vitest'
import { typedTags } from './TagInput'

it.each([
  [
    'addresses with spaces between them',
    'ida@halle.example  kim@linz.example',
    ['ida@halle.example', 'kim@linz.example'],
  ],
  ['names of several words', 'new york, summer sale', ['new york', 'summer sale']],
  ['words among which only one is an address', 'ask ida@halle.example', ['ask ida@halle.example']],
  ['names on social media', '@zorvex @halden', ['@zorvex @halden']],
  ['the commas of other keyboards', 'أحمر، أزرق、赤', ['أحمر', 'أزرق', '赤']],
])('reads %s', (_, typed, tags) => expect(typedTags(typed)).toEqual(tags))
