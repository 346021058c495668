import { useEffect } from 'react'
import { showPageTitle } from './pageTitle'

/** Names the browser's tab after the page, as soon as its name is known. */
export function usePageTitle(title: string | undefined) {
  useEffect(() => {
    if (title) showPageTitle(title)
  }, [title])
}
