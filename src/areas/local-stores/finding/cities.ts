/** Cities with their initials. Each line is the group of one letter. */
const CITIES = `
阿坝AB 阿克苏AKS 阿拉善ALS 阿勒泰ALT 阿里AL 安康AK 安庆AQ 鞍山AS 安顺AS 安阳AY 澳门AM
白城BC 百色BS 白山BS 白银BY 蚌埠BB 包头BT 保定BD 宝鸡BJ 保山BS 巴彦淖尔BYNE 巴音郭楞BYGL 巴中BZ 北海BH 北京BJ 本溪BX 毕节BJ 滨州BZ 博尔塔拉BETL 亳州BZ
沧州CZ 长春CC 常德CD 昌都CD 昌吉CJ 长沙CS 长治CZ 常州CZ 朝阳CY 潮州CZ 承德CD 成都CD 郴州CZ 赤峰CF 池州CZ 重庆CQ 崇左CZ 楚雄CX 滁州CZ
大理DL 大连DL 丹东DD 大庆DQ 大同DT 大兴安岭DXAL 达州DZ 德宏DH 德阳DY 德州DZ 定西DX 迪庆DQ 东莞DG 东营DY
鄂尔多斯EEDS 恩施ES 鄂州EZ
防城港FCG 佛山FS 抚顺FS 阜新FX 阜阳FY 福州FZ 抚州FZ
甘南GN 赣州GZ 甘孜GZ 广安GA 广元GY 广州GZ 贵港GG 桂林GL 贵阳GY 果洛GL 固原GY
哈尔滨HEB 海北HB 海东HD 海口HK 海南HN 海西HX 哈密HM 邯郸HD 杭州HZ 汉中HZ 鹤壁HB 河池HC 合肥HF 鹤岗HG 黑河HH 衡水HS 衡阳HY 和田HT 河源HY 菏泽HZ 贺州HZ 红河HH 怀化HH 淮安HA 淮北HB 淮南HN 黄冈HG 黄南HN 黄山HS 黄石HS 呼和浩特HHHT 惠州HZ 葫芦岛HLD 呼伦贝尔HLBE 湖州HZ
佳木斯JMS 吉安JA 江门JM 焦作JZ 嘉兴JX 嘉峪关JYG 揭阳JY 吉林JL 济南JN 金昌JC 晋城JC 景德镇JDZ 荆门JM 荆州JZ 金华JH 济宁JN 晋中JZ 锦州JZ 九江JJ 酒泉JQ 鸡西JX 济源JY
开封KF 喀什KS 克拉玛依KLMY 克孜勒苏KZLS 昆明KM
来宾LB 廊坊LF 兰州LZ 拉萨LS 乐山LS 凉山LS 连云港LYG 聊城LC 辽阳LY 辽源LY 丽江LJ 临沧LC 临汾LF 临夏LX 临沂LY 林芝LZ 丽水LS 六安LA 六盘水LPS 柳州LZ 龙岩LY 陇南LN 娄底LD 漯河LH 洛阳LY 泸州LZ 吕梁LL
马鞍山MAS 茂名MM 眉山MS 梅州MZ 绵阳MY 牡丹江MDJ
南昌NC 南充NC 南京NJ 南宁NN 南平NP 南通NT 南阳NY 那曲NQ 内江NJ 宁波NB 宁德ND 怒江NJ
盘锦PJ 攀枝花PZH 平顶山PDS 平凉PL 萍乡PX 普洱PE 莆田PT 濮阳PY
黔东南QDN 黔南QN 黔西南QXN 青岛QD 清远QY 庆阳QY 秦皇岛QHD 钦州QZ 齐齐哈尔QQHE 七台河QTH 泉州QZ 曲靖QJ 衢州QZ
日喀则RKZ 日照RZ
三门峡SMX 三明SM 三沙SS 三亚SY 上海SH 商洛SL 商丘SQ 上饶SR 山南SN 汕头ST 汕尾SW 韶关SG 绍兴SX 邵阳SY 沈阳SY 深圳SZ 石家庄SJZ 十堰SY 石嘴山SZS 双鸭山SYS 朔州SZ 四平SP 松原SY 绥化SH 遂宁SN 随州SZ 宿迁SQ 宿州SZ 苏州SZ
塔城TC 泰安TA 台北TB 太原TY 台州TZ 泰州TZ 唐山TS 天津TJ 天水TS 铁岭TL 铜川TC 通化TH 通辽TL 铜陵TL 铜仁TR 吐鲁番TLF
潍坊WF 威海WH 渭南WN 文山WS 温州WZ 乌海WH 武汉WH 芜湖WH 乌兰察布WLCB 乌鲁木齐WLMQ 武威WW 无锡WX 吴忠WZ 梧州WZ
厦门XM 西安XA 香港XG 湘潭XT 湘西XX 襄阳XY 咸宁XN 咸阳XY 孝感XG 锡林郭勒XLGL 兴安XA 邢台XT 西宁XN 新乡XX 信阳XY 新余XY 忻州XZ 西双版纳XSBN 宣城XC 许昌XC 徐州XZ
雅安YA 延安YA 延边YB 盐城YC 阳江YJ 阳泉YQ 扬州YZ 烟台YT 宜宾YB 宜昌YC 宜春YC 伊春YC 伊犁YL 银川YC 营口YK 鹰潭YT 益阳YY 永州YZ 岳阳YY 榆林YL 玉林YL 运城YC 云浮YF 玉树YS 玉溪YX
枣庄ZZ 张家界ZJJ 张家口ZJK 张掖ZY 漳州ZZ 湛江ZJ 肇庆ZQ 昭通ZT 郑州ZZ 镇江ZJ 中山ZS 中卫ZW 周口ZK 舟山ZS 珠海ZH 驻马店ZMD 株洲ZZ 淄博ZB 自贡ZG 资阳ZY 遵义ZY`

const groups = CITIES.trim()
  .split('\n')
  .map(line => line.split(' '))

export const cities = groups.map(group => ({
  letter: /[A-Z]/.exec(group[0]!)![0],
  names: group.map(nameOf),
}))

function nameOf(entry: string) {
  return entry.replace(/[A-Z]+$/, '')
}

/** Finds cities by part of the name or by initials. */
export const findCities = (text: string) =>
  groups
    .flat()
    .filter(entry => entry.includes(text.trim().toUpperCase()))
    .map(nameOf)
