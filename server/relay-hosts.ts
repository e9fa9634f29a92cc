/**
 * The outside hosts that the relay asks for the browser: a name, or "*." and a name for all of its
 * subdomains. A name with a port stands for exactly that address, which may be a private one.
 */
export const RELAY_HOSTS = [
  '*.doubanio.com',
  'image.tmdb.org',
  'cdn.weread.qq.com',
  'rescdn.qqmail.com',
  'wfqqreader-1252317822.image.myqcloud.com',
  '*.fqnovelpic.com',
  'images-cn.ssl-images-amazon.cn',
  'm.media-amazon.com',
  'bookcover.yuewen.com',
  'i9-static.jjwxc.net',
  'p0.meituan.net',
  'p1.meituan.net',
  '*.mtime.cn',
  '*.douban.com',
  'itunes.apple.com',
  'api.themoviedb.org',
  'api.bgm.tv',
  'front-gateway.mtime.com',
  'm.maoyan.com',
  'v3.sg.media-imdb.com',
  'm.kuwo.cn',
  'time.geekbang.org',
  'www.missevan.com',
  'www.gongzicp.com',
  'www.jjwxc.net',
  'www.qidian.com',
  'weread.qq.com',
  'i.weread.qq.com',
  'letterboxd.com',
  'boxd.it',
  // Its posters.
  '*.ltrbxd.com',
  'www.amazon.cn',
  'www.goodreads.com',
  'www.qimao.com',
  'fanqienovel.com',
  'mtop.damai.cn',
  'www.igdb.com',
  // Podcasts lie anywhere; these are the hosts of most feeds.
  'feed.xyzfm.space',
  'feeds.fireside.fm',
  'rss.lizhi.fm',
  'www.ximalaya.com',
  'anchor.fm',
  'feeds.buzzsprout.com',
  'feeds.megaphone.fm',
  'feeds.simplecast.com',
]

/** Reserved for examples: only a stand-in answers under such names. */
export const EXAMPLE_HOSTS = '*.example'
