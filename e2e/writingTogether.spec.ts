/*
 * Takes two people through one shared document in two browser contexts and checks that what one
 * does shows up for the other. The owner works in `page` and the invited member in `other`; textOf
 * finds the editor in either, writeBehind appends words to a line, and choose switches between
 * editing and suggesting. The steps run in a fixed order on the same two paragraphs, so each
 * expected text builds on what the steps before it typed, undid or accepted. The last step takes
 * the member's access away while their page is still open.
 */
import { expect, type Page, test } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'
import { waitUntilKept } from './waitUntilKept'

// The owner's page is reloaded further down while its context is offline, and without a service
// worker to answer that request the reload would fail.
test.use({ serviceWorkers: 'allow' })

/**
 * Looked up by role and name on each use, so the same call works for both people and still finds
 * the editor after a reload.
 */
const textOf = (page: Page) => page.getByRole('textbox', { name: 'Text' })
/**
 * Appends words to the end of the line that contains the given text. That text has to match a
 * single element in the editor, because a click on several matches fails.
 */
const writeBehind = async (page: Page, line: string, words: string) => {
  // It can be read before the page has joined the others.
  await expect(textOf(page)).toHaveAttribute('contenteditable', 'true')
  // A plain string matches part of the text and ignores case, so 'Fire' is enough to find 'Fire
  // slowly.'.
  await textOf(page).getByText(line).click()
  // The click lands inside the line, not at its end. Without this key the words would split the
  // sentence; with it, 'Fire slowly.' and ' Twice.' become 'Fire slowly. Twice.'.
  await page.keyboard.press('End')
  await page.keyboard.type(words)
}
/**
 * Switches the writing mode of one page; the other person's page keeps its own.
 */
const choose = async (page: Page, mode: string) => {
  // The button is named after the current mode, so the pattern accepts either name and the caller
  // needn't know which mode is on.
  await page.getByRole('button', { name: /^(Editing|Suggesting)$/ }).click()
  await page.getByRole('menu').getByText(mode, { exact: true }).click()
}

test('two people write, suggest and comment in one document, also after a lost connection', async ({
  page,
  context,
  browser,
}) => {
  // Triples the time limit, since one test covers two sign-ins, several reloads and a
  // reconnection.
  test.slow()
  const { owner, member, workspace_id } = await newTeam(page.request, 'Kiln of two')
  await signIn(page, owner.email, '/create/document-editor?mode=blank')
  // The typing below goes to whatever has the focus, so the editor has to have it first.
  await expect(textOf(page)).toBeFocused()
  // The line break is typed as Enter and gives the two paragraphs that the rest of the test tells
  // apart by 'Fire' and 'Then'.
  await page.keyboard.type('Fire slowly.\nThen wait.')
  // The new document gets its id in the address only after a while. Reading the address sooner
  // would leave the invitation and the second person's link without one.
  await expect(page).toHaveURL(/\?id=/)
  // The other person loads the document from the server, so the first text has to be saved before
  // they open it.
  await expect(page.getByRole('banner').getByText('Saved', { exact: true })).toBeVisible()
  const address = new URL(page.url())
  const invited = { workspace_id, design_id: address.searchParams.get('id') ?? '', role: 'editor', email: member.email }
  // Without throwOnError a refused insert would come back as a result with an error in it, and the
  // test would only fail later, when the member opens the document.
  await owner.client.from('canvas_design_collaborators').insert(invited).throwOnError()

  // A page made from the browser gets its own context. That keeps the two sign-ins apart, and it
  // leaves this person online when the owner's context goes offline.
  const other = await browser.newPage({ serviceWorkers: 'block' })
  await signIn(other, member.email, address.pathname + address.search)
  // A list of texts checks number and order too: exactly these two paragraphs, the first one
  // first.
  await expect(textOf(other).locator('p')).toHaveText(['Fire slowly.', 'Then wait.'])
  // Both type at the same moment in different paragraphs, so neither may overwrite the other's
  // words.
  await Promise.all([writeBehind(page, 'Fire', ' Twice.'), writeBehind(other, 'Then', ' A day.')])
  await expect(textOf(page).getByText('Then wait. A day.')).toBeVisible()
  // The owner sees exactly one caret of someone else, labelled with the member's name.
  await expect(textOf(page).locator('.colleague-caret')).toHaveAttribute('data-name', 'Bo Vik')
  await expect(textOf(other).getByText('Fire slowly. Twice.')).toBeVisible()
  // Undo has to take back only the owner's own words: ' Twice.' goes, while ' A day.', typed by
  // the other person, stays.
  await page.keyboard.press('ControlOrMeta+z')
  // Also passes when the text is no longer in the page at all, which is what happens after an
  // undo.
  await expect(textOf(other).getByText('Twice')).toBeHidden()
  await expect(textOf(page).getByText('A day.')).toBeVisible()

  // Has to finish before the connection is cut, as the reload without a network depends on what
  // this browser already holds.
  await waitUntilKept(page)
  await context.setOffline(true)
  // ' Twice.' was undone, so the line now reads 'Fire slowly. Offline'.
  await writeBehind(page, 'Fire', ' Offline')
  await expect(page.getByText('Saved locally — will sync when reconnected')).toBeVisible()
  // Drops everything the page held in memory. The words typed offline can only come back from what
  // the browser stored.
  await page.reload()
  // Clicking 'Offline' proves that the word survived the reload; the line then ends in 'Offline
  // still.'.
  await writeBehind(page, 'Offline', ' still.')
  // The connected person keeps writing meanwhile, so both copies have changes the other lacks:
  // 'Then wait. A day. Or two.' here, 'Fire slowly. Offline still.' there.
  await writeBehind(other, 'Then', ' Or two.')
  await expect(page.getByText('Saved locally — will sync when reconnected')).toBeVisible()
  await context.setOffline(false)
  // Reconnecting and sending the stored words can take longer than an ordinary update, hence the
  // longer wait.
  await expect(textOf(other).getByText('Offline still.')).toBeVisible({ timeout: 30_000 })
  await expect(textOf(page).getByText('A day. Or two.')).toBeVisible()
  // Merging the stored copy with the server's must not repeat paragraphs. Checks for single
  // phrases would miss that.
  await expect(textOf(page).locator('p')).toHaveCount(2)

  // From here on the member's changes are proposals that the owner can accept, not direct edits.
  await choose(other, 'Suggesting')
  await textOf(other).getByText('Or two.').click()
  await other.keyboard.press('End')
  // Four presses remove 'two.', the full stop included, and leave 'Or ' for the new word to
  // follow.
  for (let letter = 0; letter < 4; letter += 1) await other.keyboard.press('Backspace')
  await other.keyboard.type('three.')
  // A suggested deletion stays in the text, marked as such, so the owner still sees 'two.' until
  // it is accepted.
  await expect(textOf(page).getByRole('deletion')).toHaveText('two.')
  await page.getByRole('tab', { name: 'Review' }).click()
  // Clicking the inserted text picks the suggestion that the next button accepts.
  await textOf(page).getByRole('insertion').click()
  await page.getByRole('button', { name: 'Accept suggestion' }).click()
  // Follows the single acceptance, so both ways of accepting are used before the result is
  // checked.
  await page.getByRole('button', { name: 'Accept all' }).click()
  // Accepting has to reach the person who made the suggestion: 'two.' became 'three.' in their
  // text as well.
  await expect(textOf(other).getByText('A day. Or three.')).toBeVisible()

  // The click puts the caret in the first paragraph, which decides the passage the comment belongs
  // to.
  await textOf(page).getByText('Fire').click()
  // Needs the exact name, or buttons with a longer name containing this word would match as well.
  await page.getByRole('button', { name: 'Comment', exact: true }).click()
  await page.keyboard.type('How slowly?')
  await page.keyboard.press('Enter')
  // The mark on the passage has to arrive while the other page is open, before any reload.
  await expect(textOf(other).locator('[data-passage-id]').first()).toBeVisible()
  // Loads the document afresh, so the comment has to be stored and not just passed between open
  // pages.
  await other.reload()
  // Takes the first match, since a click is refused when several elements carry a passage id.
  await textOf(other).locator('[data-passage-id]').first().click()
  await other.getByRole('textbox', { name: 'Reply' }).fill('60 degrees an hour')
  await other.keyboard.press('Enter')
  await expect(other.getByText('60 degrees an hour')).toBeVisible()
  await other.getByRole('button', { name: 'Resolve' }).click()
  // Resolving a thread takes its question out of view, together with the reply.
  await expect(other.getByText('How slowly?')).toBeHidden()

  // Matches on the document alone, so it removes every collaborator row of it; the test added just
  // the member's.
  await owner.client.from('canvas_design_collaborators').delete().match({ design_id: invited.design_id }).throwOnError()
  // There is no reload before this check: the open page itself has to notice that access ended.
  await expect(other.getByText('You don’t have access')).toBeVisible()
})
