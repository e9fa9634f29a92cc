import type { Work } from './work.js'

const FIRST = 10_000

const QUALITIES =
  'Quiet Amber Broken Crooked Distant Electric Faded Gentle Hollow Idle Jagged Kind Last Midnight Narrow Open Paper Restless Silver Tender Unsent Velvet Wandering Yellow Borrowed Careless Drifting Early Frozen Golden Hidden Iron Lonely Missing Northern Ordinary Patient Reluctant Second Tired Upstairs Vacant Winter Young Blind Copper Double Empty Foreign Green'.split(
    ' ',
  )
const THINGS =
  'Harbour Orchard Lantern Ferry Stairwell Archive Balcony Canal Dictionary Envelope Fountain Garage Hallway Island Jukebox Kitchen Lighthouse Museum Notebook Observatory Postcard Quarry Railway Sparrow Telephone Umbrella Village Waiter Xylophone Yard Zeppelin Accordion Bakery Carousel Dentist Elevator Funeral Gardener Hotel Inspector Janitor Kiosk Lodger Magician Neighbour Organist Pharmacy Quartet Referee Seamstress Tailor Understudy Violinist Wedding Astronomer Bicycle Cartographer Detour Eclipse Forecast Glacier Homecoming Inheritance Jury Kingdom Lullaby Monsoon Nightshift Overture Portrait Question Reunion Summer Theatre Uncle Vineyard Weekend Almanac Bridge Compass Dinner Errand Farewell Guest Holiday Interview Journey Key Letter Map Night Oath Promise Queue River Song Train Visitor Window Voyage'.split(
    ' ',
  )
const GIVEN = 'Anna Bruno Clara David Elif Farid Greta Hugo Irene Jonas Kaede Lucia'.split(' ')
const FAMILY = 'Abel Brandt Costa Dahl Egger Fontaine Grau Holm Ito Jansen Kovac'.split(' ')
const GENRES = ['剧情', '喜剧', '悬疑', '爱情', '科幻', '纪录片', '动画']

const personAt = (number: number): string =>
  `${GIVEN[number % GIVEN.length]} ${FAMILY[number % FAMILY.length]}`

let films: Work[] | undefined

/** Five thousand films that nobody made, for a record as long as some people's. */
export function manyFilms(): Work[] {
  films ??= THINGS.flatMap((thing, i) =>
    QUALITIES.map((quality, j): Work => {
      const number = i * QUALITIES.length + j
      const date = new Date(Date.UTC(1925 + (number % 94), number % 12, 1 + (number % 28)))
      return {
        id: FIRST + number,
        kind: 'film',
        title: `The ${quality} ${thing}`,
        language: 'en',
        date: date.toISOString().slice(0, 10),
        genre: [GENRES[number % GENRES.length] ?? '剧情'],
        by: [personAt(number)],
        writers: [personAt(number + 5)],
        cast: [1, 2, 3].map((place) => personAt(number * 3 + place)),
        minutes: 70 + (number % 90),
        synopsis: `A ${quality.toLowerCase()} story about what a ${thing.toLowerCase()} can change.`,
        // Some films only their friends know.
        ...(number % 97 === 0 && { only: 'letterboxd' }),
      }
    }),
  )
  return films
}

export const oneOfMany = (id: number): Work | undefined => manyFilms()[id - FIRST]
