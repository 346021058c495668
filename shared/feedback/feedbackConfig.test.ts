import { expect, it } from 'vitest'
import { feedbackConfigOf } from './feedbackConfig'

const usual = feedbackConfigOf(null, null)

it('lets a workspace switch off one thing and keep the others', () => {
  const config = feedbackConfigOf({ capture: { screenRecording: false, pageUrl: 'no' }, requireSubject: false }, null)
  expect(config).toEqual({ ...usual, capture: { ...usual.capture, screenRecording: false }, requireSubject: false })
})

it.each([[[]], ['screenshot'], [{}], [{ capture: null, feedbackTypes: 'bug' }]])(
  'takes %j for no settings',
  (stored) => {
    expect(feedbackConfigOf(stored, null)).toEqual(usual)
  },
)
