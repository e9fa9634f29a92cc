/*
 * Draws a scene of marks as a SwiftUI tree for the size that iOS asks for. The scene comes as JSON
 * text under the name of the widget's family and is parsed at each call, so nothing is kept
 * between calls. The layers lie from back to front: the ground, a picture under a dark veil, then
 * the marks. Each mark starts at the top left corner of the scene's frame and is moved to its
 * place by an offset.
 */
import { HStack, Image, Rectangle, RoundedRectangle, Text, ZStack } from '@expo/ui/swift-ui'
import {
  accessibilityElement,
  accessibilityLabel,
  aspectRatio,
  clipped,
  clipShape,
  containerBackground,
  font,
  foregroundStyle,
  frame,
  lineLimit,
  minimumScaleFactor,
  offset,
  opacity,
  resizable,
  strokeBorder,
  widgetURL,
} from '@expo/ui/swift-ui/modifiers'
import type { WidgetEnvironment } from 'expo-widgets'
import type { WidgetScene } from '@/types/widget-scene'

/** A scene as JSON for each size in which the widget may stand. */
export interface Shown {
  /** Where its pictures lie, with "/" at its end. */
  folder: string
  /**
   * The names equal the values of `widgetFamily`, by which `widgetLayout` looks up its text. A
   * size without a text gets the empty scene.
   */
  systemSmall?: string
  systemMedium?: string
  systemLarge?: string
}

/**
 * Draws a widget of iOS. The widget runs this function as a text, without the app: it may use its
 * parameters and what the package above offers, and nothing else of this file. That rules out what the
 * compiler brings helpers for, such as taking lists apart by "[x, y]".
 */
export function widgetLayout(shown: Shown, environment: WidgetEnvironment) {
  'widget'
  const family = environment.widgetFamily as 'systemSmall' | 'systemMedium' | 'systemLarge'
  const text = shown[family]
  // Serves while there is no text: no marks and a frame of no size, which leaves the gradient and
  // the words for VoiceOver.
  const empty = { width: 0, height: 0, words: 'Nomra', ground: ['#102030', '#3F618F'], marks: [] }
  const scene: WidgetScene = text ? JSON.parse(text) : empty
  // A tinted widget is drawn in one colour, which a picture would fill all over.
  const isTinted = (environment.widgetRenderingMode ?? 'fullColor') !== 'fullColor'
  // Takes the room that is offered, up to 1000 points each way, instead of the size of its
  // content.
  const whole = frame({ minWidth: 0, maxWidth: 1000, minHeight: 0, maxHeight: 1000 })
  const ground = {
    type: 'linearGradient' as const,
    colors: scene.ground,
    startPoint: { x: 0.5, y: 0 },
    endPoint: { x: 0.5, y: 1 },
  }
  const alignments = { start: 'leading', center: 'center', end: 'trailing' } as const
  return (
    <ZStack
      modifiers={[
        whole,
        containerBackground(ground, 'widget'),
        accessibilityElement('ignore'),
        accessibilityLabel(scene.words),
        ...(scene.opens ? [widgetURL(scene.opens)] : []),
      ]}
    >
      {/* Systems before iOS 17 give neither margins nor a background. */}
      {!environment.widgetContentMargins && <Rectangle modifiers={[foregroundStyle(ground)]} />}
      {scene.picture && !isTinted && (
        <>
          <Image
            uiImage={scene.picture}
            modifiers={[resizable(), aspectRatio({ contentMode: 'fill' }), whole, clipped()]}
          />
          <Rectangle modifiers={[foregroundStyle('#000000'), opacity(0.45)]} />
        </>
      )}
      <ZStack
        alignment="topLeading"
        modifiers={[frame({ width: scene.width, height: scene.height, alignment: 'topLeading' })]}
      >
        {scene.marks.map((mark, index) => {
          if (mark.kind === 'boxes') {
            // The first paint gives the opacity of the whole box, and the colour of an outline or
            // a plain filling. Several paints only make a gradient in a filled box.
            const paint = mark.paints[0]
            const colors = mark.paints.map(({ color }) => color)
            const size = frame({ width: mark.width, height: mark.height })
            // An outline needs a clear filling, or the shape would be painted in full.
            // `strokeBorder` draws inwards, so the box keeps its outer size: 100 wide with a line
            // of 4 leaves 92 inside. A line of 0 or none means a filled box.
            const look = mark.line
              ? [
                  foregroundStyle('#00000000'),
                  size,
                  strokeBorder({
                    content: paint.color,
                    style: { lineWidth: mark.line },
                    shape: 'roundedRectangle',
                    cornerRadius: mark.radius,
                  }),
                ]
              : [
                  foregroundStyle(
                    colors.length > 1
                      ? {
                          type: 'linearGradient',
                          colors,
                          startPoint: { x: 0, y: 0 },
                          endPoint: { x: 1, y: 1 },
                        }
                      : paint.color,
                  ),
                  size,
                ]
            // One mark may stand for many equal boxes, one for each corner in `at`. The offset
            // follows the size and moves the drawing alone: a corner of [10, 20] puts the box 10
            // to the right and 20 down.
            return mark.at.map((corner, place) => (
              <RoundedRectangle
                key={place}
                cornerRadius={mark.radius}
                modifiers={[
                  ...look,
                  opacity(paint.opacity ?? 1),
                  offset({ x: corner[0], y: corner[1] }),
                ]}
              />
            ))
          }
          const place = offset({ x: mark.x, y: mark.y })
          const { width, height } = mark
          // Filling keeps the proportions and spills over the frame, so the clipping has to come
          // after the frame.
          if (mark.kind === 'picture') {
            return (
              <Image
                key={index}
                uiImage={shown.folder + mark.file}
                modifiers={[
                  resizable(),
                  aspectRatio({ contentMode: 'fill' }),
                  frame({ width, height }),
                  clipShape('roundedRectangle', mark.radius),
                  place,
                ]}
              />
            )
          }
          // The parts of a line touch each other, so a space between them has to be in their
          // texts. Each may shrink to 0.7 of its size before it is cut off: 20 points go down to
          // 14.
          return (
            <HStack
              key={index}
              spacing={0}
              modifiers={[frame({ width, height, alignment: alignments[mark.align] }), place]}
            >
              {mark.parts.map((part, number) => (
                <Text
                  key={number}
                  modifiers={[
                    font({ size: mark.size, weight: part.bold ? 'bold' : 'regular' }),
                    foregroundStyle(part.color),
                    opacity(part.opacity ?? 1),
                    lineLimit(1),
                    minimumScaleFactor(0.7),
                  ]}
                >
                  {part.text}
                </Text>
              ))}
            </HStack>
          )
        })}
      </ZStack>
    </ZStack>
  )
}
