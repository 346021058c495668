import { act, renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { useTextDraft } from './useCommentDraft'

it.each([
  ['nothing was typed since', 'On its way ', '', null],
  ['somebody went on typing', 'On its way and the next', 'and the next', '"and the next"'],
  ['it was written anew', 'Something else', 'Something else', '"Something else"'],
])('forgets what was sent: %s', (_, now, left, kept) => {
  const { result } = renderHook(() => useTextDraft('draft'))
  act(() => result.current[1](now))
  act(() => result.current[2]('On its way'))
  expect([result.current[0], localStorage.getItem('draft')]).toEqual([left, kept])
})
