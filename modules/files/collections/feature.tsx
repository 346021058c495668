/*
 * Registers the collections screen: its route, its entry in the navigation and the tables tied to
 * its lists. Screen and count are given as functions that import, so their code is not loaded
 * along with this registration.
 */
import { Library } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

/**
 * The name 'collection-files' under `live` is also the first part of the query key in
 * collectionFilesQuery; rename them together.
 */
export default feature({
  routes: [
    {
      path: '/brand/dam/files/collections',
      screen: () => import('./CollectionsScreen').then((file) => file.CollectionsScreen),
    },
  ],
  navigation: [
    {
      section: 'brand',
      order: 30,
      href: '/brand/dam/files/collections',
      icon: Library,
      label: text('nav:collections', 'Collections'),
      keywords: text('places:collections', 'albums sets groups of files'),
      appId: 'assets',
      permission: 'assets',
      count: () => import('./CollectionCount').then((file) => file.CollectionCount),
    },
  ],
  live: [
    { table: 'collections', lists: ['collections'] },
    { table: 'collection_items', lists: ['collections', 'collection-files'] },
    { table: 'assets', lists: ['collections', 'collection-files'] },
    { table: 'folders', lists: ['collections', 'collection-files'] },
  ],
})
