import type { AnswerOf } from '~/packages/db/answerOf'
import type { signInPageQuery } from '~/packages/core/workspace/signInPage'
import { brandRules } from '~/shared/brand/brandRules'
import { Avatar } from '~/shared/ui/Avatar'

type Page = AnswerOf<typeof signInPageQuery>

/** The mark of a workspace above its sign-in, and its colour. */
export function WorkspaceGreeting({ workspace: { name, logo, darkLogo, sign, color } }: { workspace: Page }) {
  const rules = color && brandRules(color)
  return (
    <>
      {rules && <style>{rules}</style>}
      {logo ? (
        <>
          <img src={logo} alt={name} className={darkLogo ? 'h-10 dark:hidden' : 'h-10'} />
          {darkLogo && <img src={darkLogo} alt={name} className="hidden h-10 dark:block" />}
        </>
      ) : (
        <Avatar name={name} url={sign} size={36} shape="square" />
      )}
    </>
  )
}
