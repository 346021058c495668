import { cleanup, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, it } from 'vitest'
import { MayOpen } from './mayOpen'
import { TextLink } from './TextLink'

afterEach(cleanup)

it('leads only to pages that are open to the person: names stay as text, and ways are gone', () => {
  render(
    <MemoryRouter>
      <MayOpen value={(address) => address === '/open'}>
        <TextLink to="/open?tab=notes">Open ticket</TextLink>
        <TextLink to="/closed?tab=notes">Nordhem Living</TextLink>
        <TextLink isWay to="/closed">
          Open contact
        </TextLink>
        <TextLink to="?tab=notes">Notes</TextLink>
      </MayOpen>
    </MemoryRouter>,
  )
  expect(screen.getAllByRole('link').map(({ textContent }) => textContent)).toEqual(['Open ticket', 'Notes'])
  expect(screen.getByText('Nordhem Living')).toBeTruthy()
  expect(screen.queryByText('Open contact')).toBeNull()
})
