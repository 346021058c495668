/*
 * Checks that a saved mail can be read as text: signs written as entities, by name or by number,
 * come out as letters, and paragraphs on lines of their own.
 */
import { expect, it, vi } from 'vitest'
import type { Message } from '~/modules/mail/services/conversation'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { saveMailAsText } from './messageFile'

vi.mock('~/shared/files/saveBlobToDevice', () => ({ saveBlobToDevice: vi.fn<typeof saveBlobToDevice>() }))

it('saves what a mail says, however its sender wrote the letters', async () => {
  const message = { subject: 'Kiln', from_address: 'ase@kiln.example', received_at: '2026-05-14T06:00:00Z' }
  const said = { body_html: '<p>Gr&uuml;&szlig;e &#8211; &Aring;se</p><p>1 &lt; 2</p>', body_text: null }
  await saveMailAsText(message as Message, said, 'en')
  // The mocked save received the blob as its first argument.
  const [file] = vi.mocked(saveBlobToDevice).mock.calls[0] ?? []
  expect(await file?.text()).toMatch(/\n\nGrüße – Åse\n\n1 < 2$/)
})
