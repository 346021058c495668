/*
 * Checks how a typed card becomes a stored row: the slug and company that stand in for empty
 * fields, and the null for empty contact details.
 */
import { expect, it } from 'vitest'
import { rowOfCard, type TypedCard } from './cards'

/**
 * The phone is a single space, so the test also covers trimming.
 */
const typed: TypedCard = {
  name: 'Jane Doe!',
  email: '',
  phone: ' ',
  jobTitle: 'Potter',
  company: '',
  bio: '',
  primaryColor: '#123456',
  secondaryColor: '#654321',
  slug: '',
  isPublished: true,
}

it('gives a card an address by its name, and the company where nobody has written one', () => {
  expect(rowOfCard(typed, 'Halden')).toMatchObject({ slug: 'jane-doe', company: 'Halden', email: null, phone: null })
  expect(rowOfCard({ ...typed, name: 'Åse Bjørk' }, 'Halden').slug).toBe('ase-bjork')
  expect(rowOfCard({ ...typed, slug: 'jane', company: 'Kiln' }, 'Halden')).toMatchObject({
    slug: 'jane',
    company: 'Kiln',
  })
})
