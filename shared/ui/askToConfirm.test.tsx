import { screen, waitFor } from '@testing-library/react'
import { userEvent } from '@testing-library/user-event'
import { expect, it } from 'vitest'
import '~/packages/core/translations'
import { askToConfirm } from './askToConfirm'

it.each([
  ['Delete', true],
  ['Cancel', false],
])('answers what the person says by the button "%s", and goes away', async (button, answer) => {
  const asked = askToConfirm({ title: 'Delete Autumn glazes?', text: 'It is gone for good.', action: 'Delete' })
  // Its code is fetched with the first question.
  await userEvent.click(await screen.findByRole('button', { name: button }, { timeout: 10_000 }))
  expect(await asked).toBe(answer)
  await waitFor(() => expect(screen.queryByRole('alertdialog')).toBeNull())
})
