import { expect, it } from 'vitest'
import { readDrivePage, toDriveFile, type DriveType } from './driveFile'

const nothing = { mimeType: '', size: null, isFolder: false, thumbnailUrl: null, modifiedAt: '', webViewUrl: null }

it.each([
  [
    'google-drive',
    { id: '1', name: 'Glazes', mimeType: 'application/vnd.google-apps.folder', modifiedTime: '2026-05-01T08:00:00Z' },
    { mimeType: 'application/vnd.google-apps.folder', isFolder: true, modifiedAt: '2026-05-01T08:00:00Z' },
  ],
  [
    'google-drive',
    { id: '1', name: 'Glazes', size: '2048', thumbnailLink: 't', webViewLink: 'w' },
    { size: 2048, thumbnailUrl: 't', webViewUrl: 'w' },
  ],
  ['dropbox', { '.tag': 'file', id: '1', name: 'Glazes', size: 5, server_modified: 's' }, { size: 5, modifiedAt: 's' }],
  ['dropbox', { '.tag': 'folder', id: '1', name: 'Glazes' }, { isFolder: true }],
  [
    'onedrive',
    {
      id: '1',
      name: 'Glazes',
      size: 9,
      file: { mimeType: 'image/png' },
      thumbnails: [{ large: { url: 't' } }],
      webUrl: 'w',
    },
    { size: 9, mimeType: 'image/png', thumbnailUrl: 't', webViewUrl: 'w' },
  ],
  ['onedrive', { id: '1', name: 'Glazes', folder: {} }, { isFolder: true }],
] as [DriveType, object, object][])('reads what %s says of a file', (type, raw, file) => {
  expect(toDriveFile(raw, type)).toEqual({ id: '1', name: 'Glazes', providerType: type, ...nothing, ...file })
})

it.each([
  ['google-drive', { files: [], nextPageToken: 'n' }, 'n'],
  ['dropbox', { entries: [], cursor: 'n', has_more: true }, 'n'],
  ['dropbox', { entries: [], cursor: 'n', has_more: false }, undefined],
  ['onedrive', { value: [], skipToken: 'n', '@odata.nextLink': 'https://…' }, 'n'],
  ['onedrive', { value: [], skipToken: 'n' }, undefined],
] as [DriveType, object, string | undefined][])('knows whether %s has more', (type, answer, next) => {
  expect(readDrivePage(answer, type).nextPageToken).toBe(next)
})
