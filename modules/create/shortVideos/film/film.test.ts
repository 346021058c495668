import { expect, it } from 'vitest'
import { cleanTeleprompterScript } from '~/modules/create/shortVideos/recorder/cleanTeleprompterScript'
import { captionFor, wordsFor } from '~/modules/create/shortVideos/sharing/hashtags'
import { adaptiveCompressionSettings } from './compression'

it.each([
  ['["One","Two","Three"]', 'One\n\nTwo\n\nThree'],
  ['[Smile] Hello [pause] you [Pause here] there', 'Hello  you [Pause here] there'],
  ['One\n\n[Tip: breathe\nout]\n\nTwo [Notebook]', 'One\n\nTwo'],
  ['[DIRECTOR NOTE] slow down\nOne\n[Director note: louder] Two\n[Director note smile\nThree', 'One\n Two\nThree'],
  ['[Se inn i kameraet]\nHei.\n\n[Smil]\nHa det.', 'Hei.\n\nHa det.'],
  [String.raw`One\n\n\n\nTwo [pause`, 'One\n\nTwo [pause'],
])('leaves of the script %j what is said', (script, said) => {
  expect(cleanTeleprompterScript(script)).toBe(said)
})

it('gives a caption the tags that the workspace wants, and none that it forbids, also for one network', () => {
  const set = {
    alwaysTags: ['#Halden', 'handmade', 'Oslo'],
    bannedTags: ['#cheap'],
    platformRules: { x: { always_tags: ['#kiln'], banned_tags: ['oslo'] } },
  }
  const post = { caption: 'Not #Cheap, and not #cheapest', hashtags: ['#cheap', '#Handmade', '#blue'] }
  expect(captionFor(post, set)).toBe('Not, and not #cheapest\n\n#Halden #handmade #Oslo #blue')
  // X takes two, but what is always wanted stays.
  expect(captionFor(post, set, 'x')).toBe('Not, and not #cheapest\n\n#kiln #Halden #handmade')
  expect(captionFor({ caption: ' ', hashtags: ['#a'] })).toBe('#a')
  // Instagram wants few below the picture, and the others in the first comment.
  expect(wordsFor(post, set, 'instagram')).toEqual({
    caption: 'Not, and not #cheapest\n\n#Halden #handmade #Oslo',
    firstComment: '#blue',
  })
})

it.each([
  [60, 2_872_000, 720],
  [600, 500_000, 480],
  [10, 6_000_000, 1080],
  [0, 6_000_000, 1080],
])('fits a film of %i seconds into its size', (seconds, videoBitrate, targetHeight) => {
  expect(adaptiveCompressionSettings(seconds, 25_000_000)).toMatchObject({ videoBitrate, targetHeight })
})
