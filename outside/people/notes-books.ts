import type { Note } from './note.js'

export const bookNotes: Note[] = [
  {
    by: '不吃香菜的猫',
    on: 110,
    times: 2,
    stars: 50,
    days: 3,
    likes: 31,
    topic: '慢读',
    text: `带着这本书去了一趟公园，从下午两点坐到闭园广播响起来。

第一次读是高二，被当成阅读材料发下来，划了很多线，标了很多“作用”。那时候只觉得作者真能坐得住，一个园子，翻来覆去地写，写露水，写虫子，写一对每天逆时针散步的夫妇。

[lake 150]

今年春天家里出了点事，我请了两周假，哪里也不想去，就每天下楼走路。走到第四天，忽然想起书里那个园子，回家把它从最底下一层抽出来。

这一次读得很慢。慢到一页要停两三回。我发现自己从前漏掉的全是母亲：她站在门口，她悄悄地找，她不敢问。十七岁的我满脑子都是“他怎么想通的”，三十岁的我只想知道她那天晚上是怎么走回家的。

书里有一段写四季，用乐器、用声响、用园子里的东西，一样一样比过去。我试着照样子写我们小区的一天，写到第三样就写不下去了。原来看得见是一种本事，要坐很久才长得出来。

[desk 30]

几条给自己的笔记：

一、不要急着从难过里总结出什么。先坐着。
二、有人在找你的时候，让她找到。
三、一个地方去够一百次，它就会开始跟你说话。

合上书的时候天快黑了，长椅另一头坐着个写作业的小孩，问我叔叔你怎么一下午都在看同一本。我说因为它短。他想了想说，短还看这么久。

是啊，短还看这么久。`,
    threads: [
      {
        by: '山月',
        text: '“有人在找你的时候，让她找到。”看到这句去给我妈打了个电话。',
        replies: [
          { by: '不吃香菜的猫', text: '她说什么？' },
          { by: '山月', text: '问我是不是没钱了。' },
          { by: '旧书摊', text: '天下的妈妈用的是同一个剧本。' },
        ],
      },
      { by: '地铁阅读者', text: '照片是哪个公园？光真好。' },
      { by: '慢车', text: '我也是第二次读才看见母亲。' },
      { by: '小满', text: '收藏了，周末带去江边重读。' },
    ],
  },
  {
    by: '小满',
    on: 104,
    times: 2,
    stars: 50,
    days: 1.2,
    likes: 26,
    topic: '慢读',
    text: `第二次读。第一次在火车上，哭到邻座的阿姨给我递了半包纸巾。这次知道每个人的结局，反而能看清他们笑的时候。

福贵讲故事的时候牛一直在旁边，我觉得那头牛也听懂了。`,
    threads: [
      {
        by: '山月',
        text: '同意，第二次读会发现它其实很幽默。',
        replies: [
          { by: '小满', text: '对！他跟牛报名字那段我笑出声了。' },
          { by: '山月', text: '报一串假名字，就为了让牛觉得不是自己在干活。' },
        ],
      },
      { by: '旧书摊', text: '我这里有早年的版本，封面是一片麦田，改天拍给你看。' },
      { by: 'kiki在读书', text: '邻座阿姨可能也读过。' },
      { by: '木木夕', text: '不敢读第二次。' },
    ],
  },
  {
    by: '小满',
    on: 117,
    days: 0.3,
    likes: 4,
    text: '第三代奥雷里亚诺了，还是第四代？我在扉页上画了一张家谱，画到一半发现纸不够。',
    threads: [
      { by: '二两茶', text: '放弃名字，记住性格就行。' },
      { by: '鲸落', text: '家谱求分享！' },
    ],
  },
  {
    by: '小满',
    on: 134,
    stars: 35,
    days: 210,
    isPrivate: true,
    text: '只写给自己看：那年秋天分手以后读的，其实没读进去几页，记得的都是窗外的雨。',
  },
  {
    by: '小满',
    on: 151,
    stars: 45,
    days: 46,
    likes: 12,
    text: 'Finished the English edition after two months of commuting. The appendix is a small novel of its own. I kept a list of words I had to look up and gave up at three hundred.',
    threads: [{ by: 'Sophie L.', text: 'Three hundred is just the first chapter. Well done!' }],
  },
  {
    by: '山月',
    on: 116,
    stars: 50,
    days: 6,
    likes: 19,
    topic: '慢读',
    text: '讲故事的老人一开口，雨就停了。整本书像坐在火塘边，木头一根一根添进去，火一直没有灭。读完去查了地图，那条河比想象中长得多。',
    threads: [{ by: '梧桐', text: '火塘边这个比喻太准了。' }],
  },
  {
    by: '山月',
    on: 111,
    stars: 45,
    days: 64,
    likes: 8,
    text: '适合一口气读完，再去河边走走。',
  },
  {
    by: 'kiki在读书',
    on: 115,
    stars: 40,
    days: 2,
    likes: 14,
    text: `打工人的荔枝。

把一件不可能的事拆成表格，一格一格算过去，算到最后一格写的是自己的命。我合上书，看了看自己桌上那张项目排期表，觉得它也在看我。`,
    threads: [
      {
        by: '三点半',
        text: '排期表：你看我做什么。',
        replies: [{ by: 'kiki在读书', text: '它昨天又多了两行。' }],
      },
      { by: '番茄炒蛋', text: '周一读这个是不是有点残忍。' },
    ],
  },
  {
    by: 'kiki在读书',
    on: 121,
    times: 3,
    stars: 45,
    days: 33,
    likes: 7,
    text: '读第三遍还是会在舞会那段替她生气。真正好的对白，隔了两百年还能把人气到。',
  },
  {
    by: '地铁阅读者',
    on: 101,
    stars: 45,
    days: 4,
    likes: 22,
    text: '四号线，每天十一站，正好一章。看到倒计时那段，列车刚好停在隧道里不动，整节车厢都很安静。我发誓我听见了自己的心跳。',
    threads: [
      { by: '程序员老吴', text: '这沉浸感，票价值了。' },
      { by: '小满', text: '哈哈哈哈四号线懂气氛。' },
      { by: '阿川', text: '第二部更适合地铁，第三部请在家里读。' },
    ],
  },
  {
    by: '地铁阅读者',
    on: 102,
    days: 0.6,
    likes: 6,
    text: '换乘的时候站在站台上把那一页看完了才走。迟到三分钟，不后悔。',
  },
  {
    by: '旧书摊',
    on: 105,
    times: 6,
    stars: 50,
    days: 12,
    likes: 24,
    topic: '慢读',
    text: `第六遍。每隔几年读一遍，像回一趟老家，亲戚还是那些亲戚，只是我站的位置变了。

二十岁看谁跟谁好，三十岁看谁在管钱，四十岁看那些没有名字的丫头晚上睡在哪里。这一遍我专门数了点心，一共记下三十一样，打算冬天试着做其中三样，做成了来这里交作业。`,
    threads: [
      { by: '二两茶', text: '点心清单求发！' },
      {
        by: '豆沙包',
        text: '我申请当试吃员。',
        replies: [{ by: '旧书摊', text: '名字就合格了。' }],
      },
    ],
  },
  {
    by: '旧书摊',
    on: 106,
    stars: 45,
    days: 95,
    likes: 9,
    text: '刻薄得很有教养。船上那几章最好，一离开船，人人都原形毕露。',
  },
  {
    by: 'Momo',
    on: 119,
    stars: 40,
    days: 9,
    likes: 11,
    text: '给侄女念睡前故事，念到狐狸她睡着了，我没有。',
    threads: [{ by: '早睡冠军', text: '侄女赢了。' }],
  },
  {
    by: 'Momo',
    on: 131,
    stars: 35,
    days: 80,
    likes: 3,
    text: '温柔得有点过头，但是下雨天很需要。',
  },
  { by: '无花果', on: 139, stars: 40, days: 15, likes: 5, text: '安静，而且可怕。' },
  {
    by: '无花果',
    on: 138,
    stars: 45,
    days: 41,
    likes: 16,
    text: '没有一件事是“大事”。可是把这些小事从头到尾排在一起，我在第七十页就读不下去了，去厨房站了一会儿。建议和家里人一起读，读完不要急着讨论，先一起洗碗。',
    threads: [{ by: '木木夕', text: '先一起洗碗，这条建议很具体。' }],
  },
  {
    by: '二两茶',
    on: 112,
    stars: 45,
    days: 22,
    likes: 8,
    text: '骆驼脖子上的铃铛，我到现在还在替那个小孩想：到底是为了什么呢。',
  },
  {
    by: 'Sophie L.',
    on: 128,
    stars: 45,
    days: 8,
    likes: 10,
    text: 'Everyone remembers the parties. I had forgotten how much of it is about waiting by a telephone.',
    threads: [{ by: 'Marta', text: 'And driving. So much bad driving.' }],
  },
  {
    by: 'Marta',
    on: 152,
    stars: 45,
    days: 5,
    likes: 9,
    text: `Read it aloud to my son over three weeks, a chapter a night. He did all the dwarves, each with a cold.

Notes for next time: do not promise a different voice for every character in chapter one. There are thirteen of them.`,
    threads: [{ by: 'Ethan W.', text: 'Thirteen colds. A brave household.' }],
  },
  {
    by: '程序员老吴',
    on: 125,
    stars: 40,
    days: 28,
    likes: 7,
    text: '前半本让我想辞职去种地，后半本告诉我种地也不行。',
    threads: [{ by: '长跑的阿杰', text: '那就跑步。' }],
  },
  {
    by: '程序员老吴',
    on: 142,
    days: 1,
    likes: 5,
    text: '追到两百多章，已经开始给同事分配序列了。测试组全员占卜家。',
  },
  {
    by: '三点半',
    on: 129,
    stars: 40,
    days: 18,
    likes: 6,
    text: '正午读的，特意坐在太阳底下，效果加倍。',
  },
  {
    by: '十一',
    on: 135,
    stars: 30,
    days: 55,
    likes: 2,
    text: '十五岁觉得写的是我，现在觉得他欠大家一句对不起。',
    threads: [{ by: '晚安便利店', text: '长大了的证据。' }],
  },
  {
    by: '云上的邮差',
    on: 124,
    stars: 45,
    days: 37,
    likes: 8,
    text: '书里的风筝线是会割手的。小时候玩的那种尼龙线也会，我左手食指上还有一道印子。',
  },
  {
    by: '慢车',
    on: 107,
    stars: 45,
    days: 19,
    likes: 12,
    topic: '慢读',
    text: `整整一个冬天。三卷。

放在暖气边上读的，书脊都有点翘了。最喜欢的不是大事情，是他在工地吃饭的那些段落：几个馒头，什么菜，跟谁蹲在一起。作者一定自己蹲过。`,
  },
  {
    by: '梧桐',
    on: 118,
    stars: 45,
    days: 72,
    likes: 6,
    text: '等待写成这样，已经不是爱情小说，是关于时间的实验报告。',
  },
  {
    by: '鲸落',
    on: 122,
    stars: 40,
    days: 11,
    likes: 4,
    text: '薄薄一本，读完手心是咸的。',
  },
  {
    by: '灯塔水母',
    on: 127,
    stars: 45,
    days: 7,
    likes: 9,
    text: '建议读之前准备一大杯水，不是比喻，真的会渴。',
    threads: [{ by: '小满', text: '我喝掉了两升。' }],
  },
  {
    by: '长跑的阿杰',
    on: 108,
    days: 2,
    likes: 4,
    text: '跑步机上听完两本，纸书再看一遍。皇帝们的体能普遍不行。',
  },
  {
    by: '木木夕',
    on: 113,
    stars: 45,
    days: 130,
    likes: 7,
    text: '外婆也在看，我们一人一册换着来。她比我快，每天打电话来剧透。',
  },
  {
    by: '晚安便利店',
    on: 133,
    stars: 40,
    days: 24,
    likes: 5,
    text: '凌晨两点看完，店里只有一位客人，我给他多加了一勺关东煮的汤。',
  },
  { by: '豆沙包', on: 140, days: 3, likes: 3, text: '从第一卷重新开始！目标是在它完结之前追上。' },
  {
    by: 'Ethan W.',
    on: 120,
    stars: 45,
    days: 90,
    likes: 6,
    text: 'The scariest page is the one about the dictionary getting thinner.',
  },
  {
    by: '早睡冠军',
    on: 141,
    stars: 45,
    days: 16,
    likes: 5,
    text: '每晚一话，配热牛奶。角色活了一千年，作息比我健康。',
  },
]
