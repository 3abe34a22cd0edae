/*
 * Seeds the health lectures and articles together with the categories they belong to. Both lists
 * are short tuples that a builder turns into records, deriving the id from the position and the
 * star and like counts from the id. Moving a row therefore changes its id and its counts.
 */
import type { KnowledgeRecord, KnowledgeType } from '@/api/types/home'
import { defineTable } from '../../core/state'
import { picture } from '../../media/pictures'
import { motif, type Glyph } from '../../media/shopDrawings'

/**
 * The `type` of a category has to suit the rows that name it: lectures use 4 and 5, articles 1 to
 * 3.
 */
export const knowledgeCategories: { id: number; title: string; type: KnowledgeType }[] = [
  { id: 1, title: '慢病管理', type: 'popular_science' },
  { id: 2, title: '安全用药', type: 'popular_science' },
  { id: 3, title: '四季养生', type: 'popular_science' },
  { id: 4, title: '名医讲堂', type: 'lecture_hall' },
  { id: 5, title: '药师课堂', type: 'lecture_hall' },
]

type Lecture = [category: number, Glyph, hue: number, topic: string, speaker: string, title: string, seconds: number]
type Article = [category: number, Glyph, hue: number, title: string]

const LECTURES: Lecture[] = [
  [4, 'HeartPulse', 205, '稳住血压', '孙慧 主任医师', '在家量血压，这五个细节别弄错', 485],
  [4, 'Salad', 145, '科学控糖', '吴启明 营养师', '糖友的一日三餐该怎么搭配', 612],
  [5, 'Pill', 30, '安全用药', '林岚 执业药师', '饭前还是饭后？服药时间有讲究', 356],
  [4, 'Moon', 255, '睡个好觉', '郑远 副主任医师', '上了年纪睡不好，先改这些习惯', 428],
  [4, 'Bone', 15, '养护关节', '何立 康复医师', '每天十分钟，练出有力的膝盖', 540],
  [5, 'BriefcaseMedical', 180, '家庭药箱', '林岚 执业药师', '家庭药箱该备什么、怎么存', 295],
]

const ARTICLES: Article[] = [
  [1, 'HeartPulse', 355, '血压正常了，降压药能不能停？'],
  [1, 'Droplet', 205, '空腹血糖和餐后血糖，哪个更重要'],
  [1, 'Footprints', 150, '每天走多少步，对心脑血管最有益'],
  [1, 'Fish', 185, '血脂偏高，餐桌上先做这四个改变'],
  [1, 'Bone', 30, '预防骨质疏松，只补钙还不够'],
  [1, 'Brain', 265, '记住三个信号，及早识别脑卒中'],
  [2, 'Pill', 215, '几种感冒药一起吃，当心成分重复'],
  [2, 'CalendarClock', 25, '药品开封之后，还能放多久'],
  [2, 'Citrus', 40, '服药期间，这些食物要少碰'],
  [3, 'Snowflake', 200, '天冷了，老年人晨练别太早'],
  [3, 'Soup', 28, '秋冬润燥，试试这三道家常汤'],
]

/**
 * Spreads the numbers without randomness, so they are the same on every start. Stars lie between
 * 60 and 299, likes between 200 and 1099. Id 101 gives 4747 % 240 = 187, so 247 stars, and 13231 %
 * 900 = 631, so 831 likes.
 */
const counts = (id: number) => ({ star_num: 60 + ((id * 47) % 240), like_num: 200 + ((id * 131) % 900) })

export const lectures = defineTable(() =>
  LECTURES.map(([category_id, glyph, hue, topic, speaker, title, duration], index): KnowledgeRecord => {
    // Lectures count from 101 and articles from 201, which keeps the two apart as long as there
    // are no more than 100 lectures.
    const id = 101 + index
    return {
      id,
      category_id,
      title,
      duration,
      cover: picture('lecture', motif(glyph, hue, topic, speaker)),
      ...counts(id),
    }
  }),
)

export const articles = defineTable(() =>
  ARTICLES.map(([category_id, glyph, hue, title], index): KnowledgeRecord => {
    // Articles get no `duration`, unlike lectures.
    const id = 201 + index
    return { id, category_id, title, cover: picture('article', motif(glyph, hue)), ...counts(id) }
  }),
)
