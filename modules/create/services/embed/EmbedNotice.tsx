import type { ComponentProps } from 'react'

/** What a visitor reads in place of the editor. */
export const EmbedNotice = (main: Omit<ComponentProps<'main'>, 'className'>) => (
  <main {...main} className="flex min-h-dvh flex-col justify-center bg-background" />
)
