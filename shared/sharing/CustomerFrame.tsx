import { type ReactNode, useState } from 'react'
import type { SigningLook } from '~/packages/core/signing/openedSigning'
import { inLine } from '~/packages/core/languages/inLine'
import { workspaceSigns, type WorkspaceSigns } from '~/packages/core/workspace/workspaceSigns'
import { brandRules, partRules } from '~/shared/brand/brandRules'
import { WorkspaceAvatar } from '~/shared/people/WorkspaceAvatar'
import { classes } from '~/shared/ui/classes'

type Props = {
  /** Of the window. */
  title: string
  workspace: WorkspaceSigns & { name: string }
  /** In place of the workspace's own, where somebody has chosen one for the page. */
  color?: string | null
  /** Of pages for which the workspace has chosen more than its colour. */
  look?: Pick<SigningLook, 'logo' | 'hasLogo' | 'hasName' | 'ground' | 'picture'>
  /** At the end of the header. */
  actions?: ReactNode
  /** On for pages that search engines may list. */
  isPublic?: boolean
  /** Shown within another page, to whoever chooses its look. */
  isSample?: boolean
  children: ReactNode
}

/** For what stands on a ground that the workspace has chosen: words need one on which they can be read. */
export const sheetOnGround = 'in-data-ground:rounded-xl in-data-ground:bg-card in-data-ground:shadow-sm'

/** The same for a page that holds a few words in its middle. */
export const mainOnGround = `in-data-ground:my-auto in-data-ground:flex-none ${sheetOnGround}`

const Colors = ({ color, isSample }: { color: string | null | undefined; isSample?: boolean }) =>
  color ? <style>{isSample ? partRules('[data-sample]', color) : brandRules(color)}</style> : null

/**
 * All of the logo, however wide it is; without one the small sign of the workspace. In the dark it is the one for dark grounds, or
 * stands on white, for which logos are drawn.
 */
function Logo({ workspace, own }: Pick<Props, 'workspace'> & { own: string | null | undefined }) {
  const [failed, setFailed] = useState<string>()
  const logo = own || workspaceSigns(workspace).logo
  if (!logo || logo === failed) return <WorkspaceAvatar workspace={workspace} size={24} />
  const dark = own ? undefined : workspace.dark_logo_url
  const shape = 'h-8 max-w-40 object-contain'
  const inTheDark = dark ? 'dark:hidden' : 'dark:rounded-md dark:bg-[white] dark:p-1'
  return (
    <>
      <img src={logo} alt="" onError={() => setFailed(logo)} className={classes(shape, inTheDark)} />
      {dark && <img src={dark} alt="" className={classes(shape, 'hidden dark:block')} />}
    </>
  )
}

/** A page for customers, in the name and the colour of the workspace that they deal with. */
export const CustomerFrame = ({ title, workspace, color, look, actions, isPublic, isSample, children }: Props) => (
  <div
    data-sample={isSample || undefined}
    data-ground={look?.ground || look?.picture ? true : undefined}
    className={classes(
      'flex flex-col bg-background bg-cover bg-center',
      isSample ? 'min-h-full text-foreground' : 'min-h-dvh bg-fixed',
    )}
    style={{
      backgroundColor: look?.ground ?? undefined,
      backgroundImage: look?.picture ? `url(${JSON.stringify(look.picture)})` : undefined,
    }}
  >
    {!isSample && <title>{title}</title>}
    {!isPublic && !isSample && <meta name="robots" content="noindex" />}
    <Colors color={color ?? workspace.color} isSample={isSample} />
    <header className="flex h-14 shrink-0 items-center gap-2 border-b bg-card px-4 md:px-6">
      {look?.hasLogo !== false && <Logo workspace={workspace} own={look?.logo} />}
      <p className="min-w-0 flex-1 text-sm font-semibold">
        {look?.hasName !== false && (
          <span dir="auto" className="block w-fit max-w-full truncate">
            {inLine(workspace.name)}
          </span>
        )}
      </p>
      {actions}
    </header>
    {children}
  </div>
)
