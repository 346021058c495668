import { QueryClient } from '@tanstack/react-query'
import { expect, it } from 'vitest'
import { emptyNewsletter } from '~/modules/newsletters/content/newsletter'
import { backendClient } from '~/packages/db/backendClient'
import { newTeam } from '~/tools/testPeople'
import { mailOfTemplate, ownMailTemplatesQuery, saveMailTemplate } from './ownTemplatesData'

it('keeps a newsletter as a template, once however often it is sent, for colleagues to begin with', async () => {
  const { workspaceId, people } = await newTeam('editor', 'auditor')
  const empty = emptyNewsletter()
  const words = '<p>New glazes</p>'
  // What comes first is lost where markup is cleaned without a real browser.
  const html = `<i></i>${words}`
  const newsletter = {
    pages: [{ ...empty.pages[0]!, html, component: html }],
    styles: 'body{background-color:#fafafa}',
    facts: { subject: 'Spring', previewText: 'What is new', ownText: 'New glazes, in short' },
  }
  await backendClient.auth.setSession(people.editor.session)
  const template = { id: crypto.randomUUID(), workspaceId, name: 'Spring letter', newsletter }
  await saveMailTemplate(template)
  await saveMailTemplate(template)

  await backendClient.auth.setSession(people.auditor.session)
  const [found, ...others] = await new QueryClient().fetchQuery(ownMailTemplatesQuery(workspaceId))
  expect(others).toEqual([])
  expect(found?.name).toBe('Spring letter')
  expect(mailOfTemplate(found!.parsed_data)).toMatchObject({ ...newsletter, pages: [{ html: words }] })
  await expect(saveMailTemplate({ ...template, id: crypto.randomUUID() })).rejects.toThrow()
})
