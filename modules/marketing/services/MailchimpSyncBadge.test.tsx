import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { MailchimpSyncBadge } from './MailchimpSyncBadge'

it('marks a campaign that was handed to Mailchimp, and no other', () => {
  const { rerender, container } = render(<MailchimpSyncBadge mailchimpCampaignId="" />)
  expect(container.textContent).toBe('')
  rerender(<MailchimpSyncBadge mailchimpCampaignId="a42" mailchimpSyncedAt="2026-05-14T12:00:00Z" />)
  expect(screen.getByRole('button', { name: /^Synced to Mailchimp.*2026.*ID: a42$/ }).textContent).toBe('MC')
})
