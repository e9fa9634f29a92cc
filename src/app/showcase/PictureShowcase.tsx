/*
 * Shows pictures in three independent parts: still images in one frame size, a full-window pager
 * opened by numbered buttons, and rows that start the real picture selection. The first part has
 * no state. The pager exists only while a photo index is set, and the picking part keeps either
 * the pictures of the last attempt or the text of its failure.
 */
import { useState } from 'react'
import { View } from 'react-native'
import { Button } from '@/kit/Button'
import { Image } from '@/kit/Image'
import { Layer } from '@/kit/overlays/Layer'
import { PhotoPager } from '@/kit/photo-viewer/PhotoPager'
import { SettingGroup } from '@/kit/SettingGroup'
import { SettingRow } from '@/kit/SettingRow'
import { type PictureOptions, SelectPictureWithPermission } from '@/kit/select-picture'
import { Text } from '@/kit/Text'
import type { PickedImage } from '@/platform/picked-image'
import { createStyles } from '@/theme/styles'
import { Chapter, Row, Specimen, State } from './Specimen'
import { PHOTOS } from './samples'

/** Pictures: shown, looked at closely and picked. */
export function PictureShowcase() {
  return (
    <Chapter>
      <Pictures />
      <Preview />
      <Picking />
    </Chapter>
  )
}

/**
 * Every state uses the same 84 × 118 frame, so the differences come from the source and the props
 * alone. The empty uri and the `/showcase.png` path cover the cases in which there may be no
 * picture to draw.
 */
function Pictures() {
  const styles = useStyles()
  return (
    <Specimen name="Image" about="Tries a second time and then shows the placeholder">
      <Row>
        <State name="cover">
          <Image source={{ uri: PHOTOS.upright }} style={styles.cover} />
        </State>
        <State name="contain">
          <Image source={{ uri: PHOTOS.wide }} style={styles.cover} resizeMode="contain" />
        </State>
        <State name="blurRadius">
          <Image source={{ uri: PHOTOS.upright }} style={styles.cover} blurRadius={6} lazy />
        </State>
        <State name="no address">
          <Image source={{ uri: '' }} style={styles.cover} />
        </State>
        <State name="broken">
          {/* Browser tests answer this address. */}
          <Image source={{ uri: '/showcase.png' }} style={styles.cover} testID="flaky-picture" />
        </State>
      </Row>
    </Specimen>
  )
}

/**
 * Each button stores its own index, and that index is where the pager starts. The layer is mounted
 * on opening and removed on closing, so a new opening begins at the photo just chosen and not
 * where the last one was left.
 */
function Preview() {
  const styles = useStyles()
  // Null means closed. Index 0 is the first photo, so the check below compares with null; a plain
  // truth test would never open that one.
  const [opened, open] = useState<number | null>(null)
  // The extra path comes last and so gets the highest number. The addresses also serve as React
  // keys, so no two of them may be equal.
  const photos = [...Object.values(PHOTOS), '/missing.png']
  return (
    <Specimen
      name="ImagePreview"
      about="Photos over the whole window, to be turned, zoomed and drawn away"
    >
      <View style={styles.buttons}>
        {photos.map((photo, index) => (
          <Button
            key={photo}
            kind="secondary"
            title={`${index + 1}`}
            onPress={() => open(index)}
            style={styles.button}
            testID={`preview-${index}`}
          />
        ))}
      </View>
      {opened !== null && (
        <Layer open>
          <PhotoPager photos={photos} initIndex={opened} close={() => open(null)} />
        </Layer>
      )}
    </Specimen>
  )
}

/**
 * The id becomes part of the test id and the options go to the picker. 300 by 100 is what makes
 * the crop 3 : 1. The first entry leaves out `multiple`, which is then undefined and takes the
 * single-picture path in `pick`.
 */
const PICKS: [id: string, name: string, options: PictureOptions][] = [
  ['one', 'One picture', {}],
  ['cropped', 'One, cropped to 3 : 1', { cropping: true, width: 300, height: 100 }],
  ['many', 'Up to six pictures', { multiple: true }],
]

function Picking() {
  const styles = useStyles()
  const [picked, setPicked] = useState<PickedImage[]>([])
  const [failure, setFailure] = useState('')
  // Clears both results before asking, so that nothing of an earlier attempt stands there while
  // the user chooses. The call for several pictures gives an array; the one for a single picture
  // gives one object, which is wrapped, so `picked` is an array either way. Writing `multiple` out
  // in each branch makes the flag definite even for empty options.
  const pick = async (options: PictureOptions) => {
    setPicked([])
    setFailure('')
    try {
      setPicked(
        options.multiple
          ? await SelectPictureWithPermission({ ...options, multiple: true })
          : [await SelectPictureWithPermission({ ...options, multiple: false })],
      )
    } catch (error) {
      // Any rejection ends up here as text. `setPicked` with the result was not reached then, so
      // the list stays empty beside the message. Catching it also matters because the rows discard
      // the promise with `void`.
      setFailure(String(error))
    }
  }
  return (
    <>
      <Specimen
        name="SelectPictureWithPermission"
        about="Asks for the permission, crops and makes the picture ready to be sent"
        ground="bare"
      >
        <SettingGroup>
          {PICKS.map(([id, name, options]) => (
            <SettingRow
              key={id}
              icon="image-outline"
              title={name}
              onPress={() => void pick(options)}
              testID={`pick-${id}`}
            />
          ))}
        </SettingGroup>
      </Specimen>
      {picked.map(({ path, filename, width, height, size }) => (
        <View key={path} style={styles.picture}>
          <Image source={{ uri: path }} style={styles.picked} resizeMode="contain" />
          <Text style={styles.small} testID="picked">
            {`${filename} ${width}×${height}, ${size} B`}
          </Text>
        </View>
      ))}
      <Text style={styles.small} testID="pick-failure">
        {failure}
      </Text>
    </>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  cover: { width: 84, height: 118, borderRadius: 8 },
  buttons: { flexDirection: 'row', gap: 8 },
  button: { flex: 1 },
  picture: { gap: 8 },
  picked: { width: '100%', height: 200, borderRadius: 14 },
  small: { ...fonts.body, color: colors.quietText },
}))
