import { expect, it } from 'vitest'
import { sampleMark, samplesIn } from './samplesLeft'
import { placeholderPicture } from './writing/placeholderPicture'

const mark = sampleMark('See more')

it.each([
  [`<a href="https://"${mark}>See more</a>`, ['link']],
  [`<a href="https://halden.example"${mark}>See more</a>`, ['words']],
  [`<a href="https://halden.example"${mark}>See the kiln</a>`, []],
  [`<h2${mark}>See <b>more</b></h2><a href="mailto:a@b.example">Write</a><a id="top"></a>`, ['words']],
  [
    `<img src="${placeholderPicture(3, 2)}"><img src="/kiln.png"><img src="/stored.png" data-sample="">`,
    ['picture', 'picture'],
  ],
])('finds what blocks brought and nobody has changed (%#)', (html, kinds) =>
  expect(samplesIn(html).map(({ kind }) => kind)).toEqual(kinds),
)
