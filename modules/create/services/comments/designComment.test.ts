import { expect, it } from 'vitest'
import { isUnread, movedWith, peopleIn, type SharedCommentRow, threadsOf, toDesignComment } from './designComment'

const row = (more: Partial<SharedCommentRow>) =>
  ({ id: '1', content: 'Hm', created_at: '2026-10-01', position_x: 4, position_y: null, ...more }) as SharedCommentRow

const aiko = { display_name: 'Aiko Maeda', email: 'aiko@halden.example', avatar_url: null }

it.each([
  ['by today’s name', { user_id: 'a', author_name: 'Aiko M.' }, aiko, 'Aiko Maeda'],
  ['by the name one has oneself', { user_id: 'me', author_name: 'Old' }, undefined, 'Maya'],
  ['by the name that was stored', { user_id: 'a', author_name: 'Ingrid' }, { ...aiko, display_name: '' }, 'Ingrid'],
  ['by the address', { user_id: 'a' }, { ...aiko, display_name: null }, 'aiko'],
  ['as nobody known', {}, undefined, 'Anonymous'],
])('shows the author %s', (_, said, profile, name) => {
  const profiles = new Map(profile ? [['a', profile]] : [])
  const comment = toDesignComment(row(said), profiles, [], { id: 'me', full_name: 'Maya' })
  expect(comment).toMatchObject({ author: { name }, position: undefined, mentions: [] })
})

it('puts answers below their comment, and knows what a person has still to read', () => {
  const [thread, ...more] = threadsOf([
    row({ user_id: 'me', read_by: ['a'] }),
    row({ id: '2', parent_id: '1', user_id: 'a', read_by: ['b'] }),
  ])
  expect(more).toEqual([])
  expect(['me', 'a', 'b'].map((person) => thread && isUnread(thread, person))).toEqual([true, false, true])
})

it('names everybody who took part once, the first to speak first', () => {
  const said = (id: string, user_id: string, parent_id?: string) => row({ id, user_id, parent_id })
  const rows = [said('1', 'b'), said('2', 'a', '1'), said('3', 'b', '1'), said('4', 'b')]
  expect(peopleIn(threadsOf(rows)).map(({ id }) => id)).toEqual(['b', 'a'])
  expect(peopleIn([])).toEqual([])
})

it('moves a comment along with its spot when the page gets another size', () => {
  const at = (more: object) => threadsOf([row({ position_x: 960, position_y: 270, ...more })])[0]!
  const page = { width: 1080, height: 1080 }
  expect(movedWith(at({ page_width: 1920, page_height: 1080 }), page).position).toEqual({ x: 540, y: 270 })
  // Nobody knows how large the page was when an older one was written.
  expect(movedWith(at({}), page).position).toEqual({ x: 960, y: 270 })
})
