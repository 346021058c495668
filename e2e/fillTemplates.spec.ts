import { expect, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

const text = (id: string, words: string, y: number, more = {}) => {
  return { id, type: 'text', text: words, x: 40, y, width: 420, height: 50, fontSize: 32, fill: '#33483f', ...more }
}
const asks = (name: string, mergeTag: string) => ({ name, mergeTag, mergeField: 'text' })

test('two templates are filled in at once, keep what was typed, and stand in a folder', async ({ page: tab }) => {
  const { client, email, workspace_id } = await newOwner(tab.request, 'Kiln of signs')
  await client
    .from('brand_hub_placeholders')
    .insert({ workspace_id, name: 'Booth', kind: 'text', state: 'active' })
    .throwOnError()
  const common = { workspace_id, scope: 'tenant', status: 'published', project_type: 'design', width: 500, height: 400 }
  const pagesOf = (id: string, words: string) =>
    ['Front', 'Back'].map((name, place) => ({
      id: `${id}-${place}`,
      name,
      width: 500,
      height: 400,
      elements:
        place === 0
          ? [
              text(`${id}-booth`, words, 40, asks('Place', 'booth')),
              text(`${id}-mail`, 'Email', 140, asks('Email', 'email')),
            ]
          : [text(`${id}-back`, 'See you there', 40)],
    }))
  const rows = [
    { ...common, name: 'Sign', pages: pagesOf('sign', 'Your booth') },
    { ...common, name: 'Story', pages: pagesOf('story', 'Booth here') },
  ]
  await client.from('design_templates').insert(rows).throwOnError()

  await signIn(tab, email, '/create/templates?category=own')
  for (const name of ['Sign', 'Story'])
    await tab.getByRole('checkbox', { name: `Choose ${name}` }).click({ force: true })
  await tab.getByRole('toolbar', { name: 'Selection' }).getByRole('button', { name: 'Fill in' }).click()
  const dialog = tab.getByRole('dialog', { name: 'Fill in 2 templates' })
  await expect(dialog.getByText('used in 2').first()).toBeVisible()
  await dialog.getByLabel('Booth', { exact: true }).fill('Hall B, booth 214')
  await expect(dialog.locator('[data-element-id="sign-booth"]').first()).toHaveText('Hall B, booth 214')
  await dialog.getByText('Filled in for you (1)').click()
  await expect(dialog.getByLabel('Email')).toHaveValue(email)

  // Closed by mistake, it opens as it was left.
  await tab.reload()
  await expect(dialog.getByLabel('Booth', { exact: true })).toHaveValue('Hall B, booth 214')
  await dialog.getByRole('switch', { name: 'Include Back' }).first().click()
  await dialog.getByRole('button', { name: 'Create 2 projects' }).click()
  await tab.waitForURL((url) => url.pathname === '/create/projects' && url.searchParams.has('folder'))
  await expect(tab.getByText('Created 2 project(s)')).toBeVisible()

  const { data } = await client
    .from('workspace_design_projects')
    .select('name, content')
    .eq('workspace_id', workspace_id)
    .order('name')
    .throwOnError()
  expect(data.map(({ name }) => name)).toEqual(['Sign', 'Story'])
  expect(JSON.stringify(data[0]?.content)).toContain('Hall B, booth 214')
  expect(JSON.stringify(data[0]?.content)).not.toContain('See you there')

  // The next template knows the booth by now.
  await tab.goto('/settings/profile?tab=preferences')
  await expect(tab.getByLabel('Booth')).toHaveValue('Hall B, booth 214')
})
