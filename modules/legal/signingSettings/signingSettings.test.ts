import { expect, it } from 'vitest'
import { fillSigningWords, signingMailMarkup, signingMailWords } from '~/packages/core/signing/signingMail'
import { sampleTemplateVariables } from './sampleTemplateVariables'
import { readSigningSettings, settingsPatch, usualOf, withReminderDay } from './signingSettings'

it.each([
  ['7', [3, 7, 14]],
  [' 90 ', [3, 14, 90]],
  ['0', 'range'],
  ['91', 'range'],
  ['x', 'range'],
  ['14', 'double'],
])('takes "%s" as a further day of reminders, or says why not', (typed, result) => {
  expect(withReminderDay([3, 14], typed)).toEqual(result)
})

it('stores only what somebody has changed, and nothing that is usual', () => {
  const stored = readSigningSettings({
    envelope_email_subject: 'Our terms',
    envelope_email_reply_to: 'terms@halden.example',
    signing_page_show_logo: false,
    signing_page_welcome_message: 5,
  })
  expect(stored).toMatchObject({ signing_page_show_logo: false, signing_page_welcome_message: '' })
  expect(settingsPatch(stored, { ...stored, signing_page_welcome_message: 'Hello' })).toEqual({
    signing_page_welcome_message: 'Hello',
  })
  expect(settingsPatch(stored, usualOf.emails)).toEqual({ envelope_email_subject: null })
  expect(settingsPatch(stored, { default_reminder_days: [] })).toEqual({ default_reminder_days: [] })
})

const about = { signer_name: 'Nora', sender_name: 'Maya', company: 'Halden', document_title: 'Terms' }

it('writes a mail in the words of the workspace, and shows markup in them as text', () => {
  const settings = { reminder_email_heading: '{{ signer_name }}, {{unknown}}', reminder_email_footer: '  ' }
  const words = signingMailWords(settings, 'reminder', about)
  expect(words).toMatchObject({ heading: 'Nora, {{unknown}}', subject: 'Reminder: please sign “Terms”', footer: '' })
  expect(fillSigningWords('{{sender_name}} at {{company}} asks', { ...about, sender_name: null })).toBe('Halden asks')
  const letter = { ...words, heading: '<b>', paragraphs: [], href: '#', note: '', company: 'Halden', color: 'red;"' }
  expect(signingMailMarkup(letter)).toMatch(/&lt;b&gt;.*background-color:#1f2937/)
})

it('has a sample for whatever a template names', () => {
  const keys = { employee_name: 0, pay_total: 0, week_label: 0, status: 0, open_tasks: 0 }
  expect(sampleTemplateVariables(keys)).toEqual({
    employee_name: 'Robin Sample',
    pay_total: '$4,250.00',
    week_label: 'Mar 3 – Mar 9, 2026',
    status: 'status',
    open_tasks: 'open tasks',
  })
})
