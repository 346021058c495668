import { act, render } from '@testing-library/react'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { expect, it } from 'vitest'
import { useProjectId } from './useProjectId'

it('begins a project once: whoever comes back to it opens what was saved', async () => {
  const other = crypto.randomUUID()
  let project = { id: '', isBegun: false }
  const Editor = () => {
    project = useProjectId()
    return null
  }
  const router = createMemoryRouter([{ path: '/edit', element: <Editor /> }], { initialEntries: ['/edit'] })
  render(<RouterProvider router={router} />)
  const { id, isBegun } = project
  expect(isBegun).toBe(true)
  // The address names it with its first save.
  await act(() => router.navigate(`/edit?id=${id}`, { replace: true }))
  expect(project).toEqual({ id, isBegun: true })
  await act(() => router.navigate(`/edit?id=${other}`))
  expect(project).toEqual({ id: other, isBegun: false })
  await act(() => router.navigate(-1))
  expect(project).toEqual({ id, isBegun: false })
  await act(() => router.navigate('/edit'))
  expect(project).toMatchObject({ isBegun: true })
  expect(project.id).not.toBe(id)
})
