/*
 * Prepares a design, a published website and a brand kit that share one colour, then changes that
 * colour in the kit and follows it into both. The setup goes through the services and needs its
 * order: the content is uploaded before the project points to it, and the website exists before it
 * is published. In between, a typeface is uploaded in the browser. At the end the whole change is
 * undone from the job that carried it out.
 */
import { expect, test } from '@playwright/test'
import { askProjects } from '~/tools/testPeople'
import { newOwner } from './people'
import { signIn } from './signIn'

test('own typefaces come in by their families, and a changed colour reaches the designs that wear it, and the visitors of a website', async ({
  page,
  request,
}) => {
  const { email, client, workspace_id } = await newOwner(request, 'Kiln of colours', { hasLogo: false })
  const session = (await client.auth.getSession()).data.session!
  const id = crypto.randomUUID()
  // The fill is the same value as the kit's colour further down. That equality is what ties the
  // design to the brand.
  const cup = { id: 'cup', type: 'rectangle', x: 0, y: 0, width: 400, height: 400, fill: '#31558c' }
  const pages = [{ id: 'p1', name: 'Front', width: 400, height: 400, elements: [cup] }]
  await askProjects({ session }, 'POST', { id, name: 'Blue cup', workspace_id, pages })
  const site = { id: crypto.randomUUID(), name: 'Cups online', workspace_id, project_type: 'website' }
  await askProjects({ session }, 'POST', site)
  const content_storage_key = `${workspace_id}/${site.id}/first.json`
  const words = { html: '<h1>Cups</h1>', css: 'h1{color:#31558c}', needsHydration: true }
  const file = new Blob([JSON.stringify(words)], { type: 'application/json' })
  await client.storage.from('design-content').upload(content_storage_key, file)
  // Makes the uploaded file the project's content. Nothing came before it, so there is no version
  // it is based on.
  await askProjects({ session }, 'PATCH', { id: site.id, action: 'bump-version', content_storage_key, based_on: null })
  // Part of the random id goes into the subdomain, so that repeated runs do not ask for the same
  // address.
  const [website_id, address] = [crypto.randomUUID(), `cups-${site.id.slice(0, 8)}`]
  const place = { p_id: website_id, p_workspace_id: workspace_id, p_name: site.name, p_subdomain: address }
  await client.rpc('create_website', { ...place, p_design_id: site.id }).throwOnError()
  // The published page carries the colour in its own markup, so visitors see a new one when this
  // document has been replaced.
  const documents = { pages: [{ slug: '', document: '<h1 style="color:#31558c">Cups</h1>' }], frame: '' }
  const publication = { website_id, publication: crypto.randomUUID(), version: 1, language: 'en', ...documents }
  await client.functions.invoke('publish-website', { body: publication })
  const colors = [{ id: 'c1', name: 'Cobalt', hex: '#31558c' }]
  const kit = { action: 'create', workspace_id, name: 'Kiln', colors, fonts: [] }
  await client.functions.invoke('brand-kits-api', { body: kit })

  await signIn(page, email, '/brand/hub?section=fonts')
  await page.getByRole('button', { name: 'Upload fonts' }).first().click()
  // The path is relative to the folder the tests are started from.
  const folder = 'app/public/fonts/documents'
  await page.locator('input[type="file"]').setInputFiles(`${folder}/caveat-latin-400-normal.woff2`)
  await page.getByRole('button', { name: 'Continue' }).click()
  await page.getByRole('button', { name: 'Save fonts' }).click()
  await expect(page.getByRole('button', { name: 'Caveat', exact: true })).toBeVisible()

  await page.getByRole('tab', { name: 'Overview' }).click()
  await page.getByRole('button', { name: 'Edit', exact: true }).click()
  await page.getByRole('button', { name: /Cobalt/ }).click()
  await page.getByRole('textbox', { name: /hex/i }).fill('#0a7f5a')
  await page.keyboard.press('Enter')
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: 'Save', exact: true }).click()
  // One of each is counted, although the website has a design project of its own too.
  await expect(page.getByRole('heading', { name: 'Update 1 design and 1 website?' })).toBeVisible({ timeout: 20_000 })
  await page.getByRole('button', { name: 'Update', exact: true }).click()
  // Asks the service for the stored design rather than looking at the page. Object() loosens the
  // type so that the nested fill can be read.
  const fill = async () => Object(await askProjects({ session }, 'GET', `?id=${id}`)).content.pages[0].elements[0].fill
  await expect.poll(fill).toBe('#0A7F5A')
  // Fetches the site as a visitor would, without the cookies of the signed-in page.
  const seen = async () => (await request.get(`/sites/${address}/`)).text()
  // The design stores the colour in capitals. For the website either case will do.
  await expect.poll(seen).toMatch(/#0a7f5a/i)

  // The workspace is new, so the update is its one job. single() would throw if there were more.
  const { data: job } = await client.from('background_jobs').select('id').single().throwOnError()
  await page.goto(`/brand/hub?change=${job.id}`)
  await page.getByRole('button', { name: 'Undo in all designs' }).click()
  // Undo brings back the old value as it was first written, in small letters.
  await expect.poll(fill).toBe('#31558c')
  await expect.poll(seen).toMatch(/#31558c/i)
})
