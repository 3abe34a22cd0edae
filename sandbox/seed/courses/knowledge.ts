/*
 * Seeds the health knowledge section: recorded lectures, articles and past science broadcasts,
 * together with the categories they are filed under. Short tuples hold the wording, and each table
 * builder adds an id, a drawn cover and, where needed, a clip or an HTML body. Ids start at 101,
 * 201 and 701, and the popularity counts and clip choice are calculated from them, so they look
 * varied yet never change between builds.
 */
import type { KnowledgeRecord, KnowledgeType, ScienceLiveRow } from '@/api/types/home'
import { defineTable } from '../../core/state'
import { picture } from '../../media/pictures'
import { motif, type CoverLook, type Glyph } from '../../media/shopDrawings'
import { videoUrl } from '../../media/videos'
import { beijingDate, daysAgo } from '../time'

/**
 * Lectures use categories 4 and 5 and articles use 1 to 3. Category 6 has no seeded entry, so it
 * shows how an empty category looks.
 */
export const knowledgeCategories: { id: number; title: string; type: KnowledgeType }[] = [
  { id: 1, title: '慢病管理', type: 'popular_science' },
  { id: 2, title: '安全用药', type: 'popular_science' },
  { id: 3, title: '四季养生', type: 'popular_science' },
  { id: 6, title: '母婴健康', type: 'popular_science' },
  { id: 4, title: '名医讲堂', type: 'lecture_hall' },
  { id: 5, title: '药师课堂', type: 'lecture_hall' },
]

/**
 * `topic` and `speaker` are drawn on the cover, while `title` is the text of the record. The
 * length is in seconds here, but in minutes for `SCIENCE_LIVES`.
 */
type Lecture = [category: number, Glyph, hue: number, topic: string, speaker: string, title: string, seconds: number]
type Article = [category: number, Glyph, hue: number, title: string]

const LECTURES: Lecture[] = [
  [4, 'HeartPulse', 205, '稳住血压', '孙慧 主任医师', '在家量血压，这五个细节别弄错', 485],
  [4, 'Salad', 145, '科学控糖', '吴启明 营养师', '糖友的一日三餐该怎么搭配', 612],
  [5, 'Pill', 30, '安全用药', '林岚 执业药师', '饭前还是饭后？服药时间有讲究', 356],
  [4, 'Moon', 255, '睡个好觉', '郑远 副主任医师', '上了年纪睡不好，先改这些习惯', 428],
  [4, 'Bone', 15, '养护关节', '何立 康复医师', '每天十分钟，练出有力的膝盖', 540],
  [5, 'BriefcaseMedical', 180, '家庭药箱', '林岚 执业药师', '家庭药箱该备什么、怎么存', 295],
  [4, 'Brain', 265, '远离卒中', '郑远 副主任医师', '脑卒中来临前的三个信号', 402],
  [4, 'Eye', 190, '保护视力', '许清 主治医师', '看东西模糊，不一定是老花', 377],
  [5, 'Thermometer', 5, '感冒发热', '林岚 执业药师', '感冒药怎么选', 248],
  [4, 'Fish', 200, '管好血脂', '吴启明 营养师', '血脂高了，是不是一点肉都不能吃', 530],
  [4, 'Footprints', 140, '科学运动', '何立 康复医师', '饭后散步，走多久才合适', 318],
  [5, 'Leaf', 110, '中药煎煮', '沈和 中药师', '煎中药的水量与火候', 466],
  [4, 'Wind', 185, '顺畅呼吸', '孙慧 主任医师', '咳嗽两周还不好，该查些什么', 391],
  [4, 'Soup', 28, '养好脾胃', '吴启明 营养师', '喝粥真的养胃吗', 274],
  [5, 'Syringe', 215, '胰岛素', '林岚 执业药师', '胰岛素笔的使用与保存，一步一步教给您', 655],
  [4, 'Ear', 40, '留住听力', '许清 主治医师', '耳鸣是怎么回事', 305],
  [4, 'Droplet', 205, '降低尿酸', '孙慧 主任医师', '痛风的人该怎么喝水、怎么吃', 447],
  [5, 'CalendarClock', 25, '按时服药', '林岚 执业药师', '漏服了一次药，要不要补', 263],
  [4, 'Smile', 170, '健康牙齿', '许清 主治医师', '假牙的清洁与保养', 336],
  [4, 'Sun', 38, '强健骨骼', '何立 康复医师', '晒太阳补钙，时间有讲究', 289],
  [5, 'Citrus', 45, '药食相克', '沈和 中药师', '吃药期间别碰西柚', 231],
  [4, 'Activity', 350, '读懂心电图', '孙慧 主任医师', '体检发现早搏，要紧吗', 512],
  [4, 'House', 150, '预防跌倒', '何立 康复医师', '家里这五个地方最容易摔跤', 420],
  [5, 'Bandage', 20, '外用药', '林岚 执业药师', '膏药贴多久该揭下来', 198],
  [4, 'Snowflake', 200, '平安过冬', '郑远 副主任医师', '冬天起床，记住三个半分钟', 344],
]

/**
 * Listed from newest to oldest: the first is dated one day ago and each later one a day earlier.
 */
const ARTICLES: Article[] = [
  [1, 'HeartPulse', 355, '血压正常了，降压药能不能停？'],
  [1, 'Droplet', 205, '空腹血糖和餐后血糖，哪个更重要'],
  [1, 'Footprints', 150, '每天走多少步，对心脑血管最有益'],
  [1, 'Fish', 185, '血脂偏高，餐桌上先做这四个改变'],
  [1, 'Bone', 30, '预防骨质疏松，只补钙还不够'],
  [1, 'Brain', 265, '记住三个信号，及早识别脑卒中'],
  [1, 'Scale', 140, '体重减一点，血压降一截'],
  [1, 'CigaretteOff', 10, '戒烟多久，心血管开始受益'],
  [1, 'Eye', 195, '糖友为什么每年都要查眼底'],
  [1, 'Soup', 35, '少吃盐，先找出藏起来的盐'],
  [1, 'Moon', 250, '打呼噜也会让血压升高'],
  [1, 'NotebookPen', 170, '复诊之前，准备好这份记录'],
  [2, 'Pill', 215, '几种感冒药一起吃，当心成分重复'],
  [2, 'CalendarClock', 25, '药品开封之后，还能放多久'],
  [2, 'Citrus', 40, '服药期间，这些食物要少碰'],
  [3, 'Snowflake', 200, '天冷了，老年人晨练别太早'],
  [3, 'Soup', 28, '秋冬润燥，试试这三道家常汤'],
]

/**
 * The part after the minutes is handed whole to `motif`, so its order has to match `CoverLook`.
 */
const SCIENCE_LIVES: [name: string, minutes: number, ...CoverLook][] = [
  ['认识高血压', 32, 'HeartPulse', 205, '认识血压'],
  ['糖尿病的早期信号', 28, 'Droplet', 350, '及早控糖'],
  ['护好心脏过冬', 36, 'Heart', 8, '冬季护心'],
  ['骨质疏松防与治', 25, 'Bone', 28, '强健骨骼'],
  ['老年人合理用药', 41, 'Pill', 158, '合理用药'],
  ['吃出好肠胃', 22, 'Soup', 38, '养好肠胃'],
  ['睡眠与健康', 30, 'Moon', 255, '睡个好觉'],
]

/** As the server's editor writes it, with a picture and a table that are wider than a phone. */
const articleText = (title: string, hue: number) => `
  <p>“${title}”是药师常被问到的话题。养生没有捷径，<strong>把小事做对、长期坚持</strong>最要紧。</p>
  <h2>先记住三件事</h2>
  <ol><li>按时服药，不自行加量或停药。</li><li>定期测量，把结果记下来。</li><li>少盐少油，每天活动半小时。</li></ol>
  <figure><img src="${picture('article', motif('ClipboardList', hue))}" width="960" height="720" alt="健康记录"></figure>
  <h2>多久查一次</h2>
  <table style="width: 720px">
    <tr><th>项目</th><th>平稳时</th><th>调药期间</th></tr>
    <tr><td>血压</td><td>每周两天</td><td>每天早晚</td></tr>
    <tr><td>血脂</td><td>每半年</td><td>每六周</td></tr>
  </table>
  <p style="text-align: center"><span style="color: #b3261e">如有不适，请及时就医。</span></p>`

/**
 * The remainders keep stars within 60 to 299 and likes within 200 to 1099. Id 101 gets 60 + 187 =
 * 247 stars and 200 + 631 = 831 likes.
 */
const counts = (id: number) => ({ star_num: 60 + ((id * 47) % 240), like_num: 200 + ((id * 131) % 900) })

/**
 * Ids divisible by three get a landscape clip and the others a portrait one: 101 is portrait, 102
 * landscape.
 */
const clipOf = (id: number) => videoUrl(id % 3 ? 'portrait' : 'landscape', id)

export const lectures = defineTable(() =>
  LECTURES.map(([category_id, glyph, hue, topic, speaker, title, duration], index): KnowledgeRecord => {
    // The id comes from the position, so a row inserted in the middle renumbers those after it and
    // changes their clips and counts. Append new rows at the end.
    const id = 101 + index
    const cover = picture('lecture', motif(glyph, hue, topic, speaker))
    return {
      id,
      category_id,
      title,
      duration,
      cover,
      speaker,
      source: '来源：栖禾健康讲堂',
      link: clipOf(id),
      ...counts(id),
    }
  }),
)

export const articles = defineTable(() =>
  ARTICLES.map(([category_id, glyph, hue, title], index): KnowledgeRecord => {
    // The 17 articles take 201 to 217. The range must stay apart from the lectures' 101 to 125 if
    // a record is to be known by its id alone.
    const id = 201 + index
    const cover = picture('article', motif(glyph, hue))
    return {
      id,
      category_id,
      title,
      cover,
      content: articleText(title, hue),
      date_created: daysAgo(index + 1),
      ...counts(id),
    }
  }),
)

export const scienceLives = defineTable(() =>
  SCIENCE_LIVES.map(([live_name, minutes, ...look], index): ScienceLiveRow & { id: number } => {
    // `id` and `live_id` are the same number, so a lookup by either finds the same broadcast. The
    // first was unlocked yesterday at 19:30, the next a day before that.
    const id = 701 + index
    return {
      id,
      live_id: id,
      live_name,
      live_cover: picture('cover', motif(...look)),
      play_url: clipOf(id),
      live_duration: minutes * 60,
      unlock_time: `${beijingDate(-1 - index)} 19:30`,
    }
  }),
)
