import { expect, it } from 'vitest'
import { campaignRow, emptyVideoForm, videoCount, videoUrlsTsv } from './videos'

it('counts one video for each keyword, network and variant', () => {
  const form = { ...emptyVideoForm, keywords: ['cups', 'Cups ', 'plates', 'bowls'], platforms: ['Meta', 'YouTube'] }
  expect(videoCount(form)).toBe(6)
  expect(videoCount({ ...form, variantsPerKeyword: 2 })).toBe(12)
  expect(videoCount({ ...form, platforms: ['all'] })).toBe(15)
})

it('keeps the sound only where it is wanted', () => {
  const audioSettings = { ...emptyVideoForm.audioSettings, voiceover_script: 'Hello' }
  const template = (enabled: boolean) =>
    campaignRow('1', { ...emptyVideoForm, audioSettings: { ...audioSettings, enabled } }).input_props_template
  expect(template(false)).not.toHaveProperty('_audioSettings')
  expect(template(true)).toMatchObject({ _audioSettings: { generate_voiceover: true, voiceover_script: 'Hello' } })
})

it('writes the addresses of what is finished', () => {
  const job = { keyword: null, target_platform: 'Meta', variant_label: null, output_url: 'https://a.example/1.mp4' }
  expect(videoUrlsTsv([job, { ...job, output_url: null }, { ...job, keyword: '=1+1' }])).toBe(
    "Keyword\tPlatform\tVariant\tURL\nvideo\tMeta\tv1\thttps://a.example/1.mp4\n'=1+1\tMeta\tv1\thttps://a.example/1.mp4\n",
  )
})
