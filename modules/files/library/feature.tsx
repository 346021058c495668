import { File, Files, Folder, UserRound } from 'lucide-react'
import { fileAddress, folderAddress } from '~/modules/files/services/libraryFile'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/brand/dam/files/workspace', screen: () => import('./FilesScreen').then((file) => file.FilesScreen) },
    {
      path: '/brand/dam/files/personal',
      screen: () => import('./PersonalFilesScreen').then((file) => file.PersonalFilesScreen),
    },
  ],
  navigation: [
    {
      section: 'brand',
      order: 10,
      href: '/brand/dam/files/workspace',
      isBasic: true,
      icon: Files,
      label: text('nav:files', 'Files'),
      keywords: text('places:files', 'assets photos pictures images documents upload folders drive library'),
      appId: 'assets',
      permission: 'assets',
      count: () => import('./FileCount').then((file) => file.FileCount),
      activeExactPaths: ['/brand/dam', '/brand/dam/review'],
      below: () => import('./FolderTree').then((file) => file.FolderTree),
    },
    {
      section: 'brand',
      order: 20,
      href: '/brand/dam/files/personal',
      icon: UserRound,
      label: text('nav:myFiles', 'My Files'),
      keywords: text('places:myFiles', 'private personal uploads folders'),
      appId: 'assets',
      permission: 'assets',
      permissionLevel: 'contribute',
    },
  ],
  tiles: [
    {
      order: 40,
      label: text('nav:files', 'Files'),
      icon: Files,
      tone: 'amber',
      href: '/brand/dam/files/workspace',
      appId: 'assets',
      permission: 'assets',
    },
  ],
  parts: [
    {
      place: 'customers overview',
      order: 60,
      appId: 'assets',
      permission: 'assets',
      part: () => import('./AssetOverviewWidget').then((file) => file.AssetOverviewWidget),
      card: { kind: 'files', title: text('files:overview.title', 'Brand Files'), sizes: ['small'] },
    },
  ],
  connections: [
    { service: 'google-drive', serves: text('files:drives.google', 'Files from Google Drive') },
    { service: 'dropbox', serves: text('files:drives.dropbox', 'Files from Dropbox') },
    { service: 'onedrive', serves: text('files:drives.onedrive', 'Files from OneDrive') },
  ],
  records: [
    { kind: 'file', label: text('nav:file', 'File'), icon: File, href: fileAddress },
    { kind: 'folder', label: text('nav:folder', 'Folder'), icon: Folder, href: folderAddress },
  ],
  live: [
    { table: 'assets', lists: ['library-files', 'library-file', 'asset-counts', 'unified-trash'] },
    { table: 'folders', lists: ['folders', 'asset-counts', 'unified-trash'] },
    // Folders may be for some groups only.
    { table: 'user_group_members', lists: ['folders', 'library-files', 'asset-counts'] },
  ],
})
