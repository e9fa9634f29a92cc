import { useAtomValue } from 'jotai'
import { useState } from 'react'
import { useText } from '@/i18n/i18n'
import { SelectPictureWithPermission } from '@/kit/select-picture'
import { uploadPhoto } from '@/services/storage'
import { userInfoAtom } from '@/state/user-info'
import type { SharedListItem } from '@/types/shared-list'
import { ActionSheet } from '@/utils/overlays'
import { showMsg } from '@/utils/toast'

/** The cover of a list as its form holds it: one of its works', or a picture of the user's own. */
export function useCover(saved: string, items: readonly SharedListItem[]) {
  const t = useText()
  const { uid } = useAtomValue(userInfoAtom)
  const [address, setAddress] = useState(saved)
  const [uploading, setUploading] = useState(false)
  const [picking, setPicking] = useState(false)
  const covers = [...new Set(items.map(({ image }) => image).filter(Boolean))]

  const upload = async () => {
    setUploading(true)
    try {
      const { image } = await uploadPhoto(uid, await SelectPictureWithPermission(), 'cover')
      // Without an address the upload has failed, and has said so.
      if (image) setAddress(image)
    } catch (error) {
      console.warn('[shared list cover]:', error)
      showMsg(t('shared_list_cover_fail'))
    } finally {
      setUploading(false)
    }
  }
  const pick = () => {
    if (covers.length > 0) setPicking(true)
    else showMsg(t('shared_list_cover_items_empty'))
  }
  const choose = () => {
    const choices = [
      { label: t('shared_list_cover_from_items'), run: pick },
      { label: t('shared_list_cover_upload'), run: () => void upload() },
      ...(address ? [{ label: t('shared_list_cover_remove'), run: () => setAddress('') }] : []),
    ]
    ActionSheet.show({
      options: choices.map(({ label }) => label),
      onPress: (index) => choices[index]?.run(),
    })
  }
  return {
    address,
    uploading,
    choose,
    picker: { visible: picking, covers, onPick: setAddress, onClose: () => setPicking(false) },
  }
}
