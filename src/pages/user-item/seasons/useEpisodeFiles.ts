/*
 * Lists the folder of the linked file and keeps the matched episodes together with the link they
 * belong to. Results of a former link are thus withheld as soon as the link changes, and late
 * answers are dropped.
 */
import { useEffect, useState } from 'react'
import { AliPanSDK } from '@/services/cloud-drive'
import type { DriveLink } from '@/types/record'
import { lastPart } from '@/utils/text'
import { type EpisodeFiles, matchEpisodes } from './match-episodes'

/**
 * One shared empty map, so that its identity stays the same between renders.
 */
const NONE: EpisodeFiles = new Map()

/** The episodes that lie beside the linked file; its folder is listed once for each link. */
export function useEpisodeFiles({ driveId, idPath, name }: DriveLink): EpisodeFiles {
  const [found, setFound] = useState({ link: '', files: NONE })
  const folder = lastPart(idPath)
  const link = [driveId, folder, name].join('\n')
  useEffect(() => {
    if (!AliPanSDK || !driveId || !name) return
    let live = true
    AliPanSDK.getFiles(driveId, folder, null)
      .then(({ items }) => live && setFound({ link, files: matchEpisodes(items, name) }))
      .catch((error: unknown) => {
        console.warn('[episode files]:', error instanceof Error ? error.message : error)
      })
    return () => {
      live = false
    }
  }, [driveId, folder, name, link])
  return found.link === link ? found.files : NONE
}
