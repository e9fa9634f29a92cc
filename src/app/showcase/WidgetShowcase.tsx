/*
 * Draws the home screen widgets inside the app, once for every pairing of a content with a size.
 * The texts made for each group pass down to `Drawn`, which has them turned into a scene, the
 * scene into SVG and the SVG into the address of an image. The date is fixed, so the pictures
 * don't change from day to day.
 */
import { useEffect, useState } from 'react'
import { View } from 'react-native'
import { useLanguage } from '@/i18n/i18n'
import { Image } from '@/kit/Image'
import type { HomeWidget } from '@/platform/home-screen'
import type { KeptTexts } from '@/platform/home-widget'
import { svgOf } from '@/platform/widget-svg'
import type { WidgetScene } from '@/types/widget-scene'
import { drawWidget } from '@/widgets/drawings/draw'
import { Chapter, Row, Specimen, State } from './Specimen'
import { pictureOf, sampleTexts } from './widget-samples'

/**
 * A widget may appear more than once, but not twice with the same measures, as the three together
 * form the React key: the first gives "NomraYear326156".
 */
const SIZES: [widget: HomeWidget, width: number, height: number][] = [
  ['NomraYear', 326, 156],
  ['NomraYear', 250, 110],
  ['NomraMonth', 156, 156],
  ['NomraMonth', 110, 110],
  ['NomraMonth', 156, 210],
  ['NomraCalendar', 326, 350],
  ['NomraCalendar', 326, 156],
]

/** A month and a year of which much has passed and much is to come. */
const NOW = new Date(2026, 4, 19)

/**
 * Handed to one of the four groups only, the one named "bg: custom, covers".
 */
const LIGHT = {
  bg: [
    [250, 240, 225],
    [225, 235, 245],
  ],
  shape: 'Rect',
}

/** The home screen's widgets, on the grounds and with the contents that the user can choose. */
export function WidgetShowcase() {
  return (
    <Chapter>
      <Widgets name="bg: default, cover" texts={sampleTexts(NOW, 'cover')} />
      <Widgets name="bg: custom, covers" texts={sampleTexts(NOW, 'covers', LIGHT)} />
      <Widgets
        name="bg: image, title"
        texts={sampleTexts(NOW, 'title', { backgroundImageFileName: '1.jpg' })}
      />
      <Widgets name="nobody is signed in" texts={{}} />
    </Chapter>
  )
}

/**
 * All sizes of a group share one `texts` object.
 */
function Widgets({ name, texts }: { name: string; texts: KeptTexts }) {
  return (
    <Specimen
      name={name}
      about="The widgets as Android draws them, at the sizes in which they may stand"
    >
      <Row>
        {SIZES.map(([widget, width, height]) => (
          <State key={`${widget}${width}${height}`} name={`${widget} ${width} × ${height}`}>
            <Drawn widget={widget} width={width} height={height} texts={texts} />
          </State>
        ))}
      </Row>
    </Specimen>
  )
}

interface DrawnProps {
  widget: HomeWidget
  width: number
  height: number
  texts: KeptTexts
}

function Drawn({ widget, width, height, texts }: DrawnProps) {
  // Not passed to the drawing; it is read so that a change of language runs the effect again and
  // the words are drawn anew.
  const language = useLanguage()
  const [scene, setScene] = useState<WidgetScene>()
  // biome-ignore lint/correctness/useExhaustiveDependencies: its words are in the language of the moment
  useEffect(() => {
    // `NOW` is 19 May 2026, since months count from 0. Drawing is asynchronous, and an earlier
    // scene stays in view until the next arrives. `texts` is compared by identity, so a new object
    // with equal content draws again.
    void drawWidget({ widget, width, height, now: NOW }, texts).then(setScene)
  }, [widget, width, height, texts, language])
  // Before the first scene an empty box of the final size keeps the place, so the grid doesn't
  // jump.
  if (!scene) return <View style={{ width, height }} />
  // The encoding is needed because SVG may hold characters such as `#`, which would end the data
  // part of an address.
  const uri = `data:image/svg+xml,${encodeURIComponent(svgOf(scene, pictureOf))}`
  return (
    <Image
      source={{ uri }}
      style={{ width, height, backgroundColor: 'transparent' }}
      accessibilityLabel={scene.words}
    />
  )
}
