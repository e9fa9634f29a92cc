import type { Note } from './note.js'

/** On what is heard, staged and played. */
export const otherNotes: Note[] = [
  {
    by: '白噪音',
    on: 429,
    stars: 50,
    days: 17,
    likes: 15,
    text: `关灯，戴耳机，从第一声心跳听到最后一声心跳，中间不要看手机。四十三分钟，像从一间很大的房子里走了一圈出来。

听完发现外面下雨了，也可能一直在下。`,
    threads: [{ by: '钟摆', text: '钟声那一段总能把我吓一跳。' }],
  },
  { by: '白噪音', on: 430, stars: 45, days: 52, likes: 6, text: '地铁坐过了两站。' },
  {
    by: '钟摆',
    on: 428,
    stars: 50,
    days: 23,
    likes: 8,
    text: '第二面那串小曲子，像四个朋友最后一次一起收拾房间，谁也不说要搬走。',
  },
  {
    by: '橘子汽水',
    on: 423,
    stars: 50,
    days: 6,
    likes: 13,
    text: '前奏一响，教室后排的风扇就开始转。',
    threads: [
      { by: '小柒', text: '还有粉笔灰的味道。' },
      { by: '半糖去冰', text: '和那瓶没喝完的汽水。' },
    ],
  },
  {
    by: '小满',
    on: 426,
    stars: 45,
    days: 29,
    likes: 10,
    text: '坐绿皮火车经过那座城市的时候放的。窗外真的有烟囱，小号进来的那一秒，我起了一身鸡皮疙瘩。',
    threads: [{ by: '白噪音', text: '小号就是那条铁路。' }],
  },
  {
    by: '晚安便利店',
    on: 403,
    days: 0.5,
    likes: 8,
    text: '夜班伴侣。今天这一期讲一位修了四十年钟表的师傅，我听完把店里慢五分钟的钟调准了。',
    threads: [
      {
        by: '小满',
        text: '下次路过去对一下表。',
        replies: [{ by: '晚安便利店', text: '来，请你喝热豆浆。' }],
      },
    ],
  },
  {
    by: '程序员老吴',
    on: 472,
    stars: 45,
    days: 66,
    likes: 6,
    text: '一边听一边想起自己写过的那些“临时方案”，有几个已经运行六年了。',
    threads: [{ by: '三点半', text: '临时方案永垂不朽。' }],
  },
  {
    by: 'Noah',
    on: 411,
    days: 2,
    likes: 4,
    text: 'Now I cannot walk past a manhole cover without stopping.',
  },
  {
    by: '早睡冠军',
    on: 407,
    days: 1,
    likes: 2,
    text: '每次都在片尾曲之前睡着，所以至今不知道结论。',
  },
  {
    by: '青柠',
    on: 434,
    stars: 45,
    days: 40,
    likes: 5,
    text: '妈妈的CD，封套里还夹着一张小票，写着一九九九年的价钱。',
  },
  {
    by: '后排左三',
    on: 601,
    times: 3,
    stars: 50,
    days: 4,
    likes: 23,
    topic: '剧场',
    text: `第三次看。坐后排有后排的好处：能看见整个茶馆慢慢空下去。

第一幕人多得挤不进门，鸟笼子碰着鸟笼子；第三幕只剩三个老头，撒纸钱玩。同一张桌子，桌布一次比一次旧。我这次专门盯着掌柜的手，第一幕在算盘上飞，第三幕端一碗茶要用两只手。

[stage 350]

散场后在门口站了一会儿，没有人急着打车。`,
    threads: [
      { by: '小满', text: '桌布这个细节！下次我也坐后排。' },
      { by: '海盐', text: '最后那段撒纸钱，前排能看见他们在笑。' },
      {
        by: '阿May',
        text: '求组队，下个月还有两场。',
        replies: [{ by: '后排左三', text: '加我一个，老位置。' }],
      },
    ],
  },
  {
    by: '小满',
    on: 603,
    stars: 50,
    days: 9,
    likes: 16,
    topic: '剧场',
    text: '左边在哭，右边在笑，过了一会儿，左边在笑，右边在哭。旁边的男生从头到尾抱着一袋橘子，谢幕的时候分给了整排人。',
    threads: [
      { by: '橘子汽水', text: '抱歉，那个人可能是我。' },
      { by: '青柠', text: '哈哈哈哈哈破案了。' },
    ],
  },
  {
    by: '青柠',
    on: 608,
    stars: 45,
    days: 31,
    likes: 9,
    text: '吊灯落下来的时候，我前面的小朋友喊了一声“小心”。全场都听见了，全场都没有笑。',
  },
  {
    by: '海盐',
    on: 615,
    stars: 50,
    days: 15,
    likes: 14,
    topic: '剧场',
    text: '她们转身的时候，整幅画就起风了。',
    threads: [{ by: '小柒', text: '我看完去买了一条绿裙子。' }],
  },
  {
    by: '阿May',
    on: 622,
    stars: 50,
    days: 60,
    likes: 17,
    text: '嗓子哑了三天，同事以为我病了，给我放了半天假。谢谢大家，我确实病了，病名叫青春。',
    threads: [
      { by: '橘子汽水', text: '山顶区举手！' },
      { by: '小柒', text: '我在山脚，没有票，在外面听了全场。' },
    ],
  },
  {
    by: '二两茶',
    on: 614,
    stars: 45,
    days: 88,
    likes: 6,
    text: '三个晚上，九个小时，陪一个人做完一场梦。第二晚开始，邻座的老先生跟我点头，第三晚他带了两份点心。',
  },
  { by: '慢车', on: 602, stars: 40, days: 110, likes: 4, text: '闷。对，就是要这么闷。' },
  {
    by: '只玩简单模式',
    on: 813,
    stars: 50,
    days: 11,
    likes: 19,
    text: `第一年：今天要把地都浇完。
第二年：今天可以只浇一半。
第三年：今天下雨，去给镇上的人送点吃的吧。

一百二十个小时以后，我现实里的阳台也种上了萝卜。长得不如游戏里快，但是可以拍照。

[desk 110]`,
    threads: [
      {
        by: 'Kite',
        text: '第三年才发现钓鱼可以不按到底。',
        replies: [{ by: '只玩简单模式', text: '……什么？' }],
      },
      { by: '小满', text: '萝卜长得怎么样了？' },
      { by: '一只企鹅', text: '我还在第一年，每天晚上昏倒在矿洞里。' },
    ],
  },
  {
    by: '只玩简单模式',
    on: 804,
    days: 5,
    likes: 11,
    text: '没有简单模式。我的名字不允许我继续，但是我的手还在继续。今天死了四十一次，比昨天少两次。',
    threads: [
      { by: 'Kite', text: '进步了！' },
      { by: '冬眠的熊', text: '先去别处转转，回来会好打一点。' },
    ],
  },
  {
    by: 'Kite',
    on: 814,
    stars: 45,
    days: 22,
    likes: 7,
    text: '地图要花钱买，路要自己走。迷路的时候听见有人哼歌，就知道安全了。',
  },
  {
    by: '一只企鹅',
    on: 820,
    stars: 50,
    days: 14,
    likes: 10,
    text: '和吵架中的室友一起玩的。第三章和好，第四章又吵，通关的时候他去洗了碗。',
    threads: [{ by: '饭团', text: '建议作为租房必备。' }],
  },
  {
    by: '小满',
    on: 821,
    stars: 45,
    days: 75,
    likes: 6,
    text: '外婆生日那天一起玩的。她转着那座塔说，路走不通，换个方向看看就通了。我记到现在。',
  },
  {
    by: '阿川',
    on: 807,
    stars: 45,
    days: 38,
    likes: 12,
    text: '第二章的说书人一开口，我把手柄放下听完了整段。打不过的时候就去听他唱。',
  },
  {
    by: '冬眠的熊',
    on: 803,
    days: 1,
    likes: 5,
    text: '三年没上岛，邻居还记得我的口头禅，野草也记得我。',
  },
  {
    by: 'Ethan W.',
    on: 815,
    stars: 50,
    days: 43,
    likes: 9,
    text: 'My necktie argued with me for thirty hours and it was right about most things.',
  },
  { by: '今天也没写完作业', on: 818, days: 0.7, likes: 4, text: '盖了一座学校，没有盖作业。' },
  {
    by: '三点半',
    on: 817,
    stars: 50,
    days: 70,
    likes: 6,
    text: '解开最后一间房的时候天亮了。楼下早点铺刚开门，我是第一个客人，老板说你起得真早。',
  },
  {
    by: 'Noah',
    on: 824,
    stars: 45,
    days: 34,
    likes: 7,
    text: 'Two hours, no words, one scarf. I miss a stranger.',
  },
]
