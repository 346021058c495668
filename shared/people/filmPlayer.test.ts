import { expect, it } from 'vitest'
import { filmPlayer } from './filmPlayer'

it.each([
  ['https://www.youtube.com/watch?v=a-B_9&t=4', 'https://www.youtube-nocookie.com/embed/a-B_9'],
  ['https://youtu.be/a-B_9?si=7', 'https://www.youtube-nocookie.com/embed/a-B_9'],
  ['https://vimeo.com/76979871/abc', 'https://player.vimeo.com/video/76979871?h=abc'],
  ['https://youtube.com.evil.example/watch?v=a', undefined],
  ['http://youtu.be/a', undefined],
  ['javascript:alert(1)', undefined],
  ['https://www.youtube.com/watch?v=../../logout', undefined],
])('plays %s at %s', (address, player) => {
  expect(filmPlayer(address)).toBe(player)
})
