import { expect, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

const text = (id: string, words: string, y: number) => {
  return { id, type: 'text', text: words, x: 40, y, width: 400, height: 50, fontSize: 40, fill: '#33483f' }
}

test('an author decides what others may change, meets it like them, and takes it back', async ({ page: tab }) => {
  const { client, email, workspace_id } = await newOwner(tab.request, 'Kiln of rules')
  const id = crypto.randomUUID()
  const pages = [
    {
      id: 'p1',
      name: 'Front',
      width: 600,
      height: 400,
      elements: [text('name', 'Ida', 40), text('line', 'Open', 200)],
    },
  ]
  const size = { width: 600, height: 400, unit: 'px' }
  const template = {
    id,
    workspace_id,
    scope: 'tenant',
    status: 'published',
    project_type: 'design',
    name: 'Badge',
    pages,
    ...size,
  }
  await client.from('design_templates').insert(template).throwOnError()
  await signIn(tab, email, `/create/editor?template=${id}`)
  const element = (name: string) => tab.locator(`[role="application"] [data-element-id="${name}"]`)

  await element('name').click()
  await tab.getByRole('tab', { name: 'Rules' }).click()
  await tab.getByRole('switch', { name: 'Place' }).uncheck()
  await tab.getByRole('button', { name: 'Content', exact: true }).click()
  await tab.getByRole('combobox', { name: 'What can be written' }).click()
  await tab.getByRole('option', { name: 'A number of characters' }).click()
  await tab.getByLabel('At most').fill('4')
  await tab.getByLabel('At most').press('Tab')

  const viewAs = tab.getByRole('radiogroup', { name: 'View as:' })
  await viewAs.getByRole('radio', { name: 'Restricted' }).click()
  await expect(tab.getByRole('tab', { name: 'Rules' })).toBeHidden()
  await element('name').dblclick()
  await tab.keyboard.press('ControlOrMeta+a')
  await tab.keyboard.type('Ingrid')
  await expect(tab.getByText('At most 4 characters; there are 6')).toBeVisible()
  await tab.keyboard.press('Escape')

  await viewAs.getByRole('radio', { name: 'Template' }).click()
  await tab.getByRole('button', { name: 'Profiles' }).click()
  await tab.getByRole('menuitem', { name: 'Save as profile…' }).click()
  await tab.getByRole('textbox', { name: 'Name' }).fill('Names')
  await tab.getByRole('button', { name: 'Save profile' }).click()
  await expect(tab.getByText('Profile saved')).toBeVisible()
  await expect(tab.getByRole('switch', { name: 'Place' })).not.toBeChecked()
  await tab.getByRole('button', { name: 'View Only' }).click()
  await expect(tab.getByRole('switch', { name: 'Rotation' })).not.toBeChecked()
  await tab.keyboard.press('ControlOrMeta+z')
  await expect(tab.getByRole('switch', { name: 'Rotation' })).toBeChecked()
})
