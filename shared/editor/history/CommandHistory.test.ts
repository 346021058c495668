import { expect, it, vi } from 'vitest'
import { CommandHistory } from './CommandHistory'

const command = (name: string, log: string[]) => ({
  name,
  execute: () => void log.push(`+${name}`),
  undo: () => void log.push(`-${name}`),
})

it('keeps the latest commands, and forgets what was taken back when something new is done', () => {
  const log: string[] = []
  const history = new CommandHistory<undefined>(2)
  const told = vi.fn<(canUndo: boolean, canRedo: boolean) => void>()
  history.setOnChange(told)
  history.undo(undefined)
  expect(told).not.toHaveBeenCalled()
  for (const name of ['a', 'b', 'c']) history.execute(command(name, log), undefined)
  expect(history.getUndoCount()).toBe(2)
  history.undo(undefined)
  expect([history.getUndoName(), history.getRedoName()]).toEqual(['b', 'c'])
  expect(told).toHaveBeenLastCalledWith(true, true)
  history.redo(undefined)
  history.undo(undefined)
  history.execute(command('d', log), undefined)
  expect(history.canRedo()).toBe(false)
  expect(log.join('')).toBe('+a+b+c-c+c-c+d')
})

it('does not record a command that failed', () => {
  const history = new CommandHistory<undefined>()
  const failing = { ...command('a', []), execute: () => expect.unreachable() }
  expect(() => history.execute(failing, undefined)).toThrow()
  expect(history.canUndo()).toBe(false)
})
