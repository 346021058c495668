import { expect, it } from 'vitest'
import { bytesInMinute, speechAddress } from './speechAddress'

it('passes on what is wished for, in whatever order, and never who asks', () => {
  const one = new URLSearchParams('token=secret&workspace_id=w&language_code=no&model=scribe&audio_format=pcm_16000')
  const other = new URLSearchParams('model=scribe&language_code=no&audio_format=pcm_16000&token=secret&workspace_id=w')
  const address =
    'wss://ai.example/v1/stt/live?model=scribe&language_code=no&audio_format=pcm_16000&commit_strategy=vad'
  expect([one, other].map((asked) => speechAddress('https://ai.example/', asked))).toEqual([address, address])
})

it.each([
  ['', 2_880_000],
  ['pcm_48000', 8_640_000],
  ['ulaw_8000', 720_000],
  ['pcm_1', 1_440_000],
])('knows how long a minute of "%s" is', (format, bytes) => {
  expect(bytesInMinute(new URLSearchParams({ audio_format: format }))).toBe(bytes)
})
